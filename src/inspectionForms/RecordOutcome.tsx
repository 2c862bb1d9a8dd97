/*
 * Fills the page after a check with an icon, a sentence and the buttons that lead on. The sentence
 * comes from describeOutcome unless the caller gives its own, and the buttons only call back, so
 * the parent decides where each one goes.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { Icon } from '@/ui/icons/icons';
import { describeOutcome, type Outcome } from './procedureRecord';

interface Props {
  /**
   * Only isFormClosed changes the buttons: a closed form has nothing left to check, so the one to
   * continue disappears and the one for the details takes the full row.
   */
  outcome: Outcome;
  /** In place of what the check has closed. */
  text?: string;
  onDetail(): void;
  /**
   * Cannot be called once the outcome says that the form is closed.
   */
  onContinue(): void;
  onDone(): void;
}

/** After a check: what it closed, and where the way leads from here. */
export const RecordOutcome = ({
  outcome,
  text = describeOutcome(outcome),
  onDetail,
  onContinue,
  onDone,
}: Props) => (
  <View style={styles.page}>
    <Icon name="icon_doc_checked" size={72} color={AppTheme.closedColor} />
    <Text style={styles.text}>{text}</Text>
    <View style={styles.row}>
      <ButtonView type="outline" text="单据详情" style={styles.button} onClick={onDetail} />
      {!outcome.isFormClosed && (
        <ButtonView type="outline" text="继续检查" style={styles.button} onClick={onContinue} />
      )}
    </View>
    <ButtonView text="完成" style={styles.done} onClick={onDone} />
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, paddingTop: 72, paddingHorizontal: 24, alignItems: 'center' },
  text: {
    marginTop: 16,
    marginBottom: 40,
    fontSize: 17,
    lineHeight: 25,
    textAlign: 'center',
    color: AppTheme.textColor,
  },
  row: { flexDirection: 'row', alignSelf: 'stretch', gap: 12 },
  button: { flex: 1 },
  done: { marginTop: 14, alignSelf: 'stretch' },
});
