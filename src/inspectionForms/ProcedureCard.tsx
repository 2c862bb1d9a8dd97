/*
 * Draws one procedure of a form as a card: its name beside its state, the completion date once it
 * is done, its checks, and a button when the parent hands in onCheck. The checks are drawn by
 * RecordInfo, and the card's own state holds only whether they are unfolded. Each card starts
 * folded, and no code here folds it again once it is open.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { StateMark } from '@/bills/StateMark';
import type { FormProcedure } from '@/core/inspectionFormTypes';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { Card } from '@/ui/Card';
import { SeparatorView } from '@/ui/rows/SeparatorView';
import { describeState } from './formStates';
import { RecordInfo } from './RecordInfo';

interface Props {
  name: string;
  procedure: FormProcedure;
  /** Only of the procedure that is to be checked next. */
  onCheck?(): void;
}

/** A procedure of a form with its last check; the earlier ones come when they are asked for. */
export class ProcedureCard extends Component<Props, { isExpanded: boolean }> {
  state = { isExpanded: false };

  private renderRecords() {
    // The spread copies the list because reverse works in place and would otherwise reorder the
    // array that belongs to the props. After it the last record stands first, which is the one
    // that stays visible while folded. A procedure without records gives an empty list, so nothing
    // is drawn.
    const records = [...(this.props.procedure.records ?? [])].reverse();
    // A single record needs no button. With three, one is shown and the button offers all 3;
    // pressing it makes this false and the whole list appears.
    const isCut = !this.state.isExpanded && records.length > 1;
    return (
      <>
        {(isCut ? records.slice(0, 1) : records).map((record, index) => (
          <View key={record.id ?? `new${index}`} style={styles.record}>
            <SeparatorView />
            <RecordInfo record={record} />
          </View>
        ))}
        {isCut && (
          <Pressable role="button" style={styles.all} onPress={() => this.setState({ isExpanded: true })}>
            <Text style={styles.allText}>{`查看全部${records.length}次检查`}</Text>
          </Pressable>
        )}
      </>
    );
  }

  render() {
    const { name, procedure, onCheck } = this.props;
    // completionDate is formatted only in the state "done", so it may be missing in the others.
    const { state, completionDate } = procedure;
    return (
      <Card style={styles.card}>
        <View style={styles.head}>
          <Text style={styles.name}>{name}</Text>
          <StateMark {...describeState(state)} />
        </View>
        {state === 'done' && (
          <Text style={styles.date}>{`完成日期：${formatUnixtimestampSimple(completionDate)}`}</Text>
        )}
        {this.renderRecords()}
        {onCheck && (
          <ButtonView
            text={state === 'doing' ? '继续检查' : '开始检查'}
            style={styles.check}
            onClick={onCheck}
          />
        )}
      </Card>
    );
  }
}

const styles = StyleSheet.create({
  card: {
    padding: 14,
    gap: 8,
  },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  name: { flex: 1, fontSize: 16, lineHeight: 23, fontWeight: 'bold', color: AppTheme.textColor },
  date: { fontSize: 13, color: AppTheme.thirdTextColor },
  record: { gap: 10 },
  all: { minHeight: AppTheme.touchSize, justifyContent: 'center' },
  allText: { fontSize: 15, color: AppTheme.primaryColor },
  // Clear of the buttons that float at the right edge.
  check: { alignSelf: 'flex-start', minWidth: 160, marginTop: 4, boxShadow: 'none' },
});
