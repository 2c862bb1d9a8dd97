import { Component, type ReactNode } from 'react';
import { features } from '@/core/features';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { FilterBar } from '@/ui/filters/FilterBar';
import { choiceFilter, type DayRange, lastDays, periodFilter } from '@/ui/filters/filterPanels';
import type { BoardFilter } from './boardActions';

interface Props {
  onFilterChange(filter: BoardFilter): void;
  children: ReactNode;
}

interface State {
  range: DayRange;
  type: { name: string; code: string };
}

const ALL_TYPES = { name: '全部类型', code: '' };

/** A chart counts no praise. */
const listTypes = () => [
  ALL_TYPES,
  ...features.getInspectionTypes().filter(({ code }) => code !== 'practice'),
];

/** Of which days and of which kind the bills are that a board counts. */
export class StatisticsFilterHeader extends Component<Props, State> {
  state: State = { range: lastDays('近7天', 6), type: ALL_TYPES };

  private change = (change: Partial<State>) => {
    const { range, type } = { ...this.state, ...change };
    this.setState({ range, type });
    this.props.onFilterChange({
      startDate: formatUnixtimestampSimple(range.start),
      endDate: formatUnixtimestampSimple(range.end),
      inspectionType: type.code,
    });
  };

  render() {
    const { range, type } = this.state;
    const ranges = [lastDays('近7天', 6), lastDays('近30天', 29)];
    const period = periodFilter(ranges, range, chosen => this.change({ range: chosen }));
    const types = choiceFilter('单据类型', listTypes(), type, chosen => this.change({ type: chosen }));
    return (
      <FilterBar filters={features.hasStatisticsInspectionTypeFilter() ? [period, types] : [period]}>
        {this.props.children}
      </FilterBar>
    );
  }
}
