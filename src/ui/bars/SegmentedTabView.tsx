import { Component, type ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import type { IconName } from '../icons/icons';
import { BadgeTabTitle } from './BadgeTabTitle';

export interface Sheet {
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

/** State tabs above their pages. A page is made when it is first shown, and keeps its place from then on. */
export class SegmentedTabView extends Component<Props> {
  private visited = new Set<string>();

  private renderPage = ({ title, render }: Sheet, index: number) => {
    const isActive = index === this.props.activeIndex;
    if (isActive) this.visited.add(title);
    if (!this.visited.has(title)) return null;
    return (
      <View key={title} style={isActive ? styles.page : styles.hidden}>
        {render()}
      </View>
    );
  };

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
        {sheets.map(this.renderPage)}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  hidden: { display: 'none' },
  bar: { flexGrow: 0, backgroundColor: AppTheme.cardColor },
  tabs: { flexGrow: 1, justifyContent: 'space-between', paddingHorizontal: 6 },
  centred: { justifyContent: 'center', gap: 28 },
});
