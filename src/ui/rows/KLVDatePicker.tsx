/*
 * Shows a day in a form row and opens a date sheet on a press. It holds no state: the chosen date
 * goes to `onDateChange`, and the row shows it once the owner passes it back as `date`. Today is
 * taken from `serverNow` and not directly from the device's clock.
 */
import {
  Keyboard,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { serverNow } from '@/core/serverFacts';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { SelectActionSheet } from '../overlays/SelectActionSheet';
import { KLVListRow } from './KLVListRow';

interface Props {
  title?: string;
  date?: Date | number | null;
  onDateChange(date: Date): void;
  /** No later day can be chosen. */
  endsToday?: boolean;
  placeHolder?: string;
  /** Without a date, today is shown, though the owner's value stays empty until the user picks. */
  showDefaultDate?: boolean;
  style?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  contentStyle?: StyleProp<TextStyle>;
  textStyle?: StyleProp<ViewStyle>;
}

/**
 * Number turns a Date into its milliseconds and leaves a number as it is. Null, undefined and the
 * number 0 all count as no date; `placeHolder` is seen only with `showDefaultDate` set to false.
 */
const showDate = ({ date, showDefaultDate = true, placeHolder = '' }: Props) => {
  if (date) return formatUnixtimestampSimple(Number(date));
  return showDefaultDate ? formatUnixtimestampSimple(serverNow()) : placeHolder;
};

/** A row that shows a day and lets the user pick another. */
export const KLVDatePicker = (props: Props) => {
  const { title = '', date, endsToday, onDateChange, style, titleStyle, contentStyle, textStyle } = props;
  // The limit is worked out at each press, so a page left open past midnight doesn't keep
  // yesterday's. The sheet gets `date` as the owner has it, even while the row shows today in its
  // place.
  const pick = () => {
    Keyboard.dismiss();
    const maxDate = endsToday ? new Date(serverNow()) : undefined;
    SelectActionSheet.showDate({ value: date, maxDate, onOk: onDateChange });
  };
  return (
    <View style={style}>
      <KLVListRow.Item
        title={title}
        titleStyle={[styles.title, titleStyle]}
        detail={
          <View style={[styles.fill, textStyle]}>
            <Text style={[styles.date, contentStyle]}>{showDate(props)}</Text>
          </View>
        }
        onPress={pick}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  title: { minWidth: 88 },
  fill: { flex: 1 },
  date: { fontSize: 16, color: AppTheme.textColor },
});
