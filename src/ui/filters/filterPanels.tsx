import { StyleSheet, View } from 'react-native';
import { DateUtil } from '@/core/DateUtil';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { SelectActionSheet } from '../overlays/SelectActionSheet';
import { PeriodFields } from '../rows/PeriodFields';
import { SelectableGridView } from '../rows/SelectableGridView';
import type { BarFilter } from './FilterBar';

interface Choice {
  name: string;
}

/** Says the same under every filter. */
const ALL = '全部';

/** One of a few names. */
export const choiceFilter = <Item extends Choice>(
  name: string,
  items: readonly Item[],
  chosen: Item,
  onChange: (item: Item) => void,
): BarFilter => ({
  name,
  text: chosen.name,
  caption: chosen.name === ALL ? name : undefined,
  renderPanel: close => (
    <SelectableGridView
      data={items}
      isSelected={item => item.name === chosen.name}
      getItemText={item => item.name}
      onItemSelected={item => {
        close();
        onChange(item);
      }}
    />
  ),
});

/** From the midnight of one day to that of another, which counts too. */
export interface DayRange {
  readonly start: number;
  readonly end: number;
  /** Of a period that ends today. */
  readonly name?: string;
}

export const today = (): number => DateUtil.getTime(DateUtil.getDay());

/** Pages stay open for days, so whoever loads something reads anew when this begins and ends. */
export class RecentDays implements DayRange {
  constructor(
    readonly name: string,
    private getStart: () => number,
  ) {}

  get start(): number {
    return this.getStart();
  }

  get end(): number {
    return today();
  }
}

/** So many days before today, and today. */
export const lastDays = (name: string, daysBefore: number): RecentDays =>
  new RecentDays(name, () => DateUtil.getTime(DateUtil.getDay(-daysBefore)));

const toText = (time: number) => DateUtil.formatDate(time, 'yyyyMMdd');
const describe = ({ name, start, end }: DayRange) => name ?? `${toText(start)} - ${toText(end)}`;

/** The last days, or from one day to another. The panel stays open until the end is chosen. */
export const periodFilter = (
  ranges: readonly DayRange[],
  chosen: DayRange,
  onChange: (range: DayRange) => void,
): BarFilter => ({
  name: '时间',
  text: describe(chosen),
  renderPanel: close => (
    <View style={styles.panel}>
      <SelectableGridView
        data={ranges}
        isSelected={({ name }) => name === chosen.name}
        getItemText={describe}
        onItemSelected={range => {
          close();
          onChange(range);
        }}
      />
      <PeriodFields
        period={{ start: chosen.start, end: chosen.end }}
        onChange={({ start = chosen.start, end = chosen.end }, isDone) => {
          if (isDone) close();
          onChange({ start: DateUtil.toMidnight(start), end: DateUtil.toMidnight(end) });
        }}
      />
    </View>
  ),
});

/** Any day, or one that the user picks; 0 for any. */
export const dayFilter = (chosen: number, onChange: (day: number) => void): BarFilter => {
  const any = { name: ALL };
  const one = { name: chosen ? formatUnixtimestampSimple(chosen) : '选择日期' };
  const pick = () =>
    SelectActionSheet.showDate({
      value: chosen || null,
      onOk: date => onChange(DateUtil.toMidnight(date.getTime())),
    });
  return choiceFilter('日期', [any, one], chosen ? one : any, item => (item === one ? pick() : onChange(0)));
};

const styles = StyleSheet.create({ panel: { gap: 16 } });
