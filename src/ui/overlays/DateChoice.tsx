/*
 * Shows up to five wheels, year first, and turns their positions into one Date. The state keeps
 * the parts the user asked for; the `date` getter derives the valid date from them on demand,
 * cutting the day to the month's length and moving the result inside the bounds. Both the wheels
 * and the OK button read that getter, so what is shown is what is handed over. A turn writes back
 * to the wanted parts, and the next render starts from there.
 */
import dayjs from 'dayjs';
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { SheetHeader } from './SheetHeader';
import { Wheel } from './Wheel';

export type DateMode = 'year' | 'month' | 'date' | 'hour' | 'minute';

interface Props {
  value: Date;
  title?: string;
  mode?: DateMode;
  minDate?: Date;
  maxDate?: Date;
  onCancel(): void;
  onOk(date: Date): void;
}

const EARLIEST = new Date(2000, 0, 1);
const LATEST = new Date(2099, 11, 31);

const MODES: DateMode[] = ['year', 'month', 'date', 'hour', 'minute'];

/**
 * Year first, in the order of MODES, with months from 0: 31 March 2024, 14:05 gives [2024, 2, 31,
 * 14, 5].
 */
const partsOf = (date: Date) => MODES.map(mode => dayjs(date).get(mode));

/**
 * Both ends count: from 1 to 12 gives twelve rows, hence the + 1.
 */
const count = (from: number, to: number, unit: string) =>
  Array.from({ length: to - from + 1 }, (_row, index) => `${from + index}${unit}`);

interface State {
  /** What the wheels were turned to: 31 stays so while the month in between has only 30 days. */
  wanted: number[];
}

/** Asks for a day, or as much of a date as `mode` says; the rest of the start value stays. */
export class DateChoice extends Component<Props, State> {
  state = { wanted: partsOf(this.props.value) };

  /**
   * The number of wheels: 'date' is at index 2, so three are shown. The same number splits the
   * parts into visible and hidden ones.
   */
  private get shown(): number {
    return MODES.indexOf(this.props.mode ?? 'date') + 1;
  }

  /**
   * Starts from a copy, so the caller's Date stays as it is and its seconds carry over. Year,
   * month and day are set in one call, with the day cut first: day 31 in April becomes 30 instead
   * of rolling over into 1 May.
   */
  private toDate(parts: number[]): Date {
    const [year, month, day, hour, minute] = parts;
    const date = new Date(this.props.value);
    date.setFullYear(year, month, Math.min(day, dayjs(new Date(year, month)).daysInMonth()));
    date.setHours(hour, minute);
    return date;
  }

  /**
   * Bounds are compared no finer than `mode`: with 'date', a minimum of 10 May 18:00 still admits
   * all of 10 May. A date outside takes its visible parts from the bound and its hidden ones from
   * `value`: in 'month' mode, a minimum of 20 May and a value of 31 March give 31 May.
   */
  private get date(): Date {
    const { value, mode = 'date', minDate = EARLIEST, maxDate = LATEST } = this.props;
    const date = this.toDate(this.state.wanted);
    const moveTo = (bound: Date) =>
      this.toDate([...partsOf(bound).slice(0, this.shown), ...partsOf(value).slice(this.shown)]);
    if (dayjs(date).isBefore(minDate, mode)) return moveTo(minDate);
    return dayjs(date).isAfter(maxDate, mode) ? moveTo(maxDate) : date;
  }

  /** Whoever turns the day means the month that shows, also where the bounds have put it there. */
  private turn = (wheel: number, part: number) => {
    // Parts before the turned wheel are taken as shown, later ones as wanted. From 31 January,
    // turning to February shows the 28th or 29th, and going on to March brings back 31.
    const before = partsOf(this.date).slice(0, wheel);
    this.setState(({ wanted }) => ({ wanted: [...before, part, ...wanted.slice(wheel + 1)] }));
  };

  render() {
    const { title, minDate = EARLIEST, maxDate = LATEST, onCancel, onOk } = this.props;
    const parts = partsOf(this.date);
    const firstYear = minDate.getFullYear();
    // `first` is the value that row 0 stands for: day 15 sits at index 14, and a turn adds the 1
    // again. Months start at 0 although their labels start at 1.
    const wheels = [
      { label: '年', first: firstYear, rows: count(firstYear, maxDate.getFullYear(), '年') },
      { label: '月', first: 0, rows: count(1, 12, '月') },
      { label: '日', first: 1, rows: count(1, dayjs(this.date).daysInMonth(), '日') },
      { label: '时', first: 0, rows: count(0, 23, '时') },
      { label: '分', first: 0, rows: count(0, 59, '分') },
    ];
    return (
      <>
        <SheetHeader title={title} onCancel={onCancel} onOk={() => onOk(this.date)} />
        <View style={styles.wheels}>
          {wheels.slice(0, this.shown).map(({ label, first, rows }, index) => (
            <Wheel
              key={label}
              label={label}
              rows={rows}
              index={parts[index] - first}
              onTurn={row => this.turn(index, row + first)}
            />
          ))}
        </View>
      </>
    );
  }
}

const styles = StyleSheet.create({ wheels: { flexDirection: 'row', paddingBottom: 12 } });
