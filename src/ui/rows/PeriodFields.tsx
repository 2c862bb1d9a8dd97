import { Component } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import type { Period } from '../filters/filterGroups';
import { SelectActionSheet } from '../overlays/SelectActionSheet';

interface Props {
  period: Period;
  /**
   * The earlier day is the start, in whichever field it was chosen. After an end that lies before the old start, the
   * start is still to come, and `isDone` is false.
   */
  onChange(period: Period, isDone: boolean): void;
  /** Stand in the fields until a day is chosen. */
  hints?: Record<keyof Period, string>;
}

const HINTS = { start: '起始时间', end: '结束时间' };
const FIELDS = ['start', 'end'] as const;

const inOrder = ({ start, end }: Period): Period =>
  start && end && start > end ? { start: end, end: start } : { start, end };

const daysOf = ({ start, end }: Period) =>
  `${formatUnixtimestampSimple(start)} ${formatUnixtimestampSimple(end)}`;

/** From one day to another. */
export class PeriodFields extends Component<Props, { chosen: Period }> {
  /** As the fields were filled in: a new start may lie behind the old end until that is chosen, too. */
  state = { chosen: this.props.period };

  private get shown(): Period {
    const { chosen } = this.state;
    const { period } = this.props;
    return daysOf(inOrder(chosen)) === daysOf(period) ? chosen : period;
  }

  private choose(name: keyof Period, hint: string) {
    SelectActionSheet.showDate({
      value: this.shown[name],
      title: `选择${hint}`,
      // Comes a moment after the sheet has closed: the other day may just have changed.
      onOk: date => {
        const chosen = { ...this.shown, [name]: date.getTime() };
        const period = inOrder(chosen);
        this.setState({ chosen });
        this.props.onChange(period, name === 'end' && period.end === chosen.end);
      },
    });
  }

  render() {
    const { hints = HINTS } = this.props;
    const period = this.shown;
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
