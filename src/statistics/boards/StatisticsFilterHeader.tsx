import { Component, type ReactNode } from 'react';
import { features } from '@/core/features';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { FilterBar } from '@/ui/filters/FilterBar';
import { choiceFilter, type DayRange, lastDays, periodFilter } from '@/ui/filters/filterPanels';
import type { BoardFilter } from './boardActions';

/** What the user has chosen in the header. */
export interface BoardChoice {
  range: DayRange;
  type: { name: string; code: string };
}

interface Props {
  onFilterChange(choice: BoardChoice): void;
  children: ReactNode;
}

const ALL_TYPES = { name: '全部类型', code: '' };
const RANGES = [lastDays('近7天', 6), lastDays('近30天', 29)];

/** What the header stands for until the user chooses. */
export const START: BoardChoice = { range: RANGES[0], type: ALL_TYPES };

/** For one load: the next one may cover other days. */
export const toBoardFilter = ({ range, type }: BoardChoice): BoardFilter => ({
  startDate: formatUnixtimestampSimple(range.start),
  endDate: formatUnixtimestampSimple(range.end),
  inspectionType: type.code,
});

/** A chart counts no praise. */
const listTypes = () => [
  ALL_TYPES,
  ...features.getInspectionTypes().filter(({ code }) => code !== 'practice'),
];

/** Of which days and of which kind the bills are that a board counts. */
export class StatisticsFilterHeader extends Component<Props, BoardChoice> {
  state = START;

  private change = (change: Partial<BoardChoice>) => {
    const choice = { ...this.state, ...change };
    this.setState(choice);
    this.props.onFilterChange(choice);
  };

  render() {
    const { range, type } = this.state;
    const period = periodFilter(RANGES, range, chosen => this.change({ range: chosen }));
    const types = choiceFilter('单据类型', listTypes(), type, chosen => this.change({ type: chosen }));
    return (
      <FilterBar filters={features.hasStatisticsInspectionTypeFilter() ? [period, types] : [period]}>
        {this.props.children}
      </FilterBar>
    );
  }
}
