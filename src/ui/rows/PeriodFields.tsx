import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import type { Period } from '../filters/filterGroups';
import { SelectActionSheet } from '../overlays/SelectActionSheet';

interface Props {
  period: Period;
  onChange(period: Period): void;
  /** Stand in the fields until a day is chosen. */
  hints?: Record<keyof Period, string>;
}

const HINTS = { start: '起始时间', end: '结束时间' };
const FIELDS = ['start', 'end'] as const;

/** The end is never before the start. */
const boundsOf = (name: keyof Period, { start, end }: Period) =>
  name === 'start'
    ? { maxDate: end ? new Date(end) : undefined }
    : { minDate: start ? new Date(start) : undefined };

/** From one day to another. */
export class PeriodFields extends Component<Props> {
  private choose(name: keyof Period, hint: string) {
    const { period } = this.props;
    SelectActionSheet.showDate({
      value: period[name],
      title: `选择${hint}`,
      ...boundsOf(name, period),
      // Comes a moment after the sheet has closed: the other day may just have changed.
      onOk: date => this.props.onChange({ ...this.props.period, [name]: date.getTime() }),
    });
  }

  render() {
    const { period, hints = HINTS } = this.props;
    return (
      <View style={styles.row}>
        {FIELDS.map(name => {
          const day = period[name];
          const hint = hints[name];
          return (
            <Pressable
              key={name}
              role="button"
              accessibilityLabel={hint}
              style={[styles.field, !!day && styles.filled]}
              onPress={() => this.choose(name, hint)}
            >
              <Text style={[styles.text, !!day && styles.filledText]}>
                {day ? formatUnixtimestampSimple(day) : hint}
              </Text>
            </Pressable>
          );
        })}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  field: {
    flex: 1,
    minHeight: AppTheme.touchSize,
    borderWidth: 1,
    borderColor: AppTheme.lineColor,
    borderRadius: AppTheme.buttonRadius,
    justifyContent: 'center',
    alignItems: 'center',
  },
  filled: { borderColor: AppTheme.primaryColor, backgroundColor: tint(AppTheme.primaryColor) },
  text: { fontSize: 14, color: AppTheme.thirdTextColor },
  filledText: { color: readable(AppTheme.primaryColor) },
});
