/*
 * Puts a scrolling row of tab titles above the pages they choose. The parent owns the active
 * index: a press reports the new one through onChange, and both the titles and KeptPages follow
 * activeIndex on the next render. Pages once shown stay mounted.
 */
import { Component, type ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import type { IconName } from '../icons/icons';
import { BadgeTabTitle } from './BadgeTabTitle';
import { KeptPages } from './KeptPages';

export interface Sheet {
  /**
   * Also the key of the tab and of its page, so titles must differ. One that changes, say with a
   * count in it, makes its page start anew.
   */
  title: string;
  badge?: number;
  source?: IconName;
  render(): ReactNode;
}

interface Props {
  sheets: readonly Sheet[];
  activeIndex: number;
  onChange(index: number): void;
  barStyle?: StyleProp<ViewStyle>;
  /** A few tabs look lost when they share the whole width. */
  isCentred?: boolean;
}

/** State tabs above their pages. */
export class SegmentedTabView extends Component<Props> {
  render() {
    const { sheets, activeIndex, onChange, barStyle, isCentred } = this.props;
    return (
      <View style={styles.page}>
        <ScrollView
          horizontal
          role="tablist"
          showsHorizontalScrollIndicator={false}
          style={[styles.bar, barStyle]}
          contentContainerStyle={[styles.tabs, isCentred && styles.centred]}
        >
          {sheets.map(({ title, badge, source }, index) => (
            <BadgeTabTitle
              key={title}
              text={title}
              badge={badge}
              source={source}
              select={index === activeIndex}
              onClick={() => onChange(index)}
            />
          ))}
        </ScrollView>
        <KeptPages pages={sheets.map(({ title, render }) => ({ key: title, render }))} active={activeIndex} />
      </View>
    );
  }
}

/**
 * The bar's flexGrow 0 keeps the ScrollView from taking height from the page. The content's
 * flexGrow 1 fills the width, so that space-between can spread a few tabs; more than fit will
 * scroll.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  bar: { flexGrow: 0, backgroundColor: AppTheme.cardColor },
  tabs: { flexGrow: 1, justifyContent: 'space-between', paddingHorizontal: 6 },
  centred: { justifyContent: 'center', gap: 28 },
});
