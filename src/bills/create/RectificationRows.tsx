/*
 * Lets the user say whether a rectification is needed and, if so, set its degree and deadline. It
 * holds no state: every value is read from `data`, and each edit goes out as a change of one
 * field.
 */
import { Keyboard, StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { KLVDatePicker } from '@/ui/rows/KLVDatePicker';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { RequiredStarLabel } from '@/ui/rows/RequiredStarLabel';
import type { CreateKind } from './CreateKind';
import type { RectificationData } from './checks';

interface Props {
  data: RectificationData;
  /** An inspection always asks for a rectification. */
  isAlwaysNeeded: boolean;
  showStar?: boolean;
  DegreeRow: CreateKind['DegreeRow'];
  /**
   * The caller has to merge the change into the data it holds; taken as the whole, a new date
   * would wipe out `needRectification`.
   */
  onChange(changes: RectificationData): void;
}

export const RectificationRows = ({ data, isAlwaysNeeded, showStar, DegreeRow, onChange }: Props) => {
  const { needRectification, date, flawLevel } = data;
  // Sends the switch alone, so a date and a degree entered before stay in the caller's data and
  // show again when it is turned back on.
  const setNeeded = (isNeeded: boolean) => {
    Keyboard.dismiss();
    onChange({ needRectification: isNeeded });
  };
  const deadline = (
    <KLVDatePicker
      title="整改期限"
      date={date || null}
      showDefaultDate={false}
      placeHolder="必填项"
      textStyle={styles.date}
      contentStyle={!date && styles.hint}
      onDateChange={day => onChange({ date: day.getTime() })}
    />
  );
  // Without the switch nothing here can turn `needRectification` on, so with `isAlwaysNeeded` it
  // must already be true in `data`, or the deadline row stays hidden.
  return (
    <KLVListRow>
      {!isAlwaysNeeded && (
        <KLVListRow.SwitchItem
          title="需要整改"
          switchValue={needRectification}
          onValueChange={setNeeded}
          bottomSeparator={needRectification ? 'indent' : 'none'}
        />
      )}
      {needRectification && (
        <>
          {DegreeRow && (
            <DegreeRow flawLevel={flawLevel ?? ''} onChange={level => onChange({ flawLevel: level })} />
          )}
          <RequiredStarLabel showStar={showStar} isMissing={!date} childView={deadline} />
        </>
      )}
    </KLVListRow>
  );
};

const styles = StyleSheet.create({
  date: { alignItems: 'flex-end' },
  hint: { fontSize: 15, color: AppTheme.thirdTextColor },
});
