/*
 * Lists the ticked items of one check beside a title, cutting a long list until the user asks for
 * the rest. RecordInfo passes the items and the optional wish to start unfolded; from then on the
 * card's own state decides.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { CheckedItem } from '@/core/inspectionFormTypes';
import { AppTheme } from '@/framework/AppTheme';
import { CheckItemRow } from './CheckItemRow';

/**
 * Exactly three items are shown without a button; with four, three are shown and the button offers
 * all 4.
 */
const SHOWN_AT_FIRST = 3;

interface Props {
  title: string;
  dataArray: CheckedItem[];
  expand?: boolean;
}

/** What was ticked in a check. */
export class ProcedureCheckCard extends Component<Props, { isExpanded: boolean }> {
  /**
   * The prop is read once, when the card is created, so changing expand later neither folds nor
   * unfolds it.
   */
  state = { isExpanded: !!this.props.expand };

  render() {
    const { title, dataArray } = this.props;
    const isCut = !this.state.isExpanded && dataArray.length > SHOWN_AT_FIRST;
    return (
      <View style={styles.row}>
        <Text style={styles.title}>{title}</Text>
        <View style={styles.items}>
          {dataArray.slice(0, isCut ? SHOWN_AT_FIRST : undefined).map(item => (
            <CheckItemRow key={item.itemId} item={item} selected />
          ))}
          {isCut && (
            <Pressable role="button" style={styles.all} onPress={() => this.setState({ isExpanded: true })}>
              <Text style={styles.allText}>{`查看全部${dataArray.length}项检查内容`}</Text>
            </Pressable>
          )}
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  title: { minWidth: 64, fontSize: 15, lineHeight: 22, color: AppTheme.thirdTextColor },
  items: { flex: 1, gap: 4 },
  all: { minHeight: AppTheme.touchSize, justifyContent: 'center' },
  allText: { fontSize: 15, color: AppTheme.primaryColor },
});
