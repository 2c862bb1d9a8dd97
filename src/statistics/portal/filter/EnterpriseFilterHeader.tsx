import dayjs from 'dayjs';
import { Component, type ReactNode } from 'react';
import type { NodeState, PlanFilter, PlanProject } from '@/api/plan';
import type { Id } from '@/core/types';
import { type BarFilter, FilterBar } from '@/ui/filters/FilterBar';
import { type DayRange, lastDays, periodFilter } from '@/ui/filters/filterPanels';
import { REPORT_MARKS } from '../nodes/nodeStates';
import { ChoicePanel } from './ChoicePanel';
import { type ChoiceGroup, type Choices, describeChoices, listPlaceGroups } from './choices';

export interface NodeReportFilter extends PlanFilter {
  responsibleDepts?: Id[];
  status?: NodeState[];
}

interface Props {
  projects: PlanProject[];
  /** Given, the steps can also be chosen by department and state. */
  departments?: { id: Id; name: string }[];
  onFilterChange(filter: NodeReportFilter): void;
  children: ReactNode;
}

interface State {
  range: DayRange;
  chosen: Choices;
}

const since = (name: string, unit: 'month' | 'year'): DayRange => ({
  name,
  start: dayjs().startOf(unit).valueOf(),
  end: dayjs().startOf('day').valueOf(),
});

const thisMonth = () => since('本月', 'month');

/** What the header stands for until the user chooses. */
export const startFilter = (): PlanFilter => {
  const { start, end } = thisMonth();
  return { startDate: start, endDate: end };
};

const listNodeGroups = (departments: { id: Id; name: string }[]): ChoiceGroup[] => [
  {
    key: 'responsibleDepts',
    name: '责任部门',
    options: departments.map(({ id, name }) => ({ value: id, name })),
  },
  {
    key: 'status',
    name: '节点状态',
    options: Object.entries(REPORT_MARKS).map(([value, { text }]) => ({ value, name: text })),
  },
];

/** Of which days and places the statistics of the internal plan are. */
export class EnterpriseFilterHeader extends Component<Props, State> {
  state: State = { range: thisMonth(), chosen: {} };

  private change = (change: Partial<State>) => {
    const { range, chosen } = { ...this.state, ...change };
    this.setState({ range, chosen });
    this.props.onFilterChange({ startDate: range.start, endDate: range.end, ...chosen } as NodeReportFilter);
  };

  private makePeriod(): BarFilter {
    const { range } = this.state;
    const ranges = [thisMonth(), lastDays('近30天', 29), since('今年', 'year')];
    const filter = periodFilter(ranges, range, chosen => this.change({ range: chosen }));
    const days = [range.start, range.end].map(day => dayjs(day).format('MM.DD'));
    return { ...filter, text: range.name ?? days.join('-') };
  }

  private makeChoice(name: string, nothing: string, groupsOf: (chosen: Choices) => ChoiceGroup[]): BarFilter {
    const { chosen } = this.state;
    return {
      name,
      text: describeChoices(groupsOf(chosen), chosen) ?? nothing,
      renderPanel: close => (
        <ChoicePanel
          chosen={chosen}
          groupsOf={groupsOf}
          onConfirm={confirmed => {
            close();
            this.change({ chosen: confirmed });
          }}
        />
      ),
    };
  }

  render() {
    const { projects, departments, children } = this.props;
    const place = this.makeChoice('项目', '全部项目', chosen => listPlaceGroups(projects, chosen));
    const node = departments && this.makeChoice('节点', '全部节点', () => listNodeGroups(departments));
    return <FilterBar filters={[this.makePeriod(), place, ...(node ? [node] : [])]}>{children}</FilterBar>;
  }
}
