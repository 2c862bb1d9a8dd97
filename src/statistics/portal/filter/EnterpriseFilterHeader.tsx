/*
 * Draws the filter bar above the statistics and keeps what is chosen there: days, places and, when
 * departments are given, steps. Each panel hands its part to one change function, which merges it
 * into the state and passes the whole choice to the parent. The parent can turn that choice into
 * request fields with toPlanFilter. Nothing is reported on mount, so a parent hears of no choice
 * before the first change.
 */
import dayjs from 'dayjs';
import { Component, type ReactNode } from 'react';
import type { NodeState, PlanFilter, PlanProject } from '@/api/plan';
import type { Id } from '@/core/types';
import { type BarFilter, FilterBar } from '@/ui/filters/FilterBar';
import { type DayRange, lastDays, periodFilter, RecentDays } from '@/ui/filters/filterPanels';
import { REPORT_MARKS } from '../nodes/nodeStates';
import { ChoicePanel } from './ChoicePanel';
import { type ChoiceGroup, type Choices, describeChoices, listPlaceGroups } from './choices';

interface NodeReportFilter extends PlanFilter {
  responsibleDepts?: Id[];
  status?: NodeState[];
}

/** What the user has chosen in the header. */
export interface PlanChoice {
  range: DayRange;
  chosen: Choices;
}

interface Props {
  projects: PlanProject[];
  /** Given, the steps can also be chosen by department and state. */
  departments?: { id: Id; name: string }[];
  onFilterChange(choice: PlanChoice): void;
  children: ReactNode;
}

const since = (name: string, unit: 'month' | 'year') =>
  new RecentDays(name, () => dayjs().startOf(unit).valueOf());

/**
 * START takes the first entry, so the order here also decides the default period.
 */
const RANGES = [since('本月', 'month'), lastDays('近30天', 29), since('今年', 'year')];

/** What the header stands for until the user chooses. */
export const START: PlanChoice = { range: RANGES[0], chosen: {} };

/** For one load: the next one may cover other days. */
export const toPlanFilter = ({ range, chosen }: PlanChoice): NodeReportFilter => ({
  startDate: range.start,
  endDate: range.end,
  ...chosen,
});

/**
 * The keys must be field names of NodeReportFilter, because toPlanFilter spreads the choices into
 * the request under the same keys.
 */
const listNodeGroups = (departments: { id: Id; name: string }[]): ChoiceGroup[] => {
  const groups = [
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
  return groups.filter(({ options }) => options.length > 0);
};

/** Of which days and places the statistics of the internal plan are. */
export class EnterpriseFilterHeader extends Component<Props, PlanChoice> {
  state = START;

  /**
   * The choice is put together before setState, since this.state may still hold the old one right
   * afterwards and the parent needs the new one.
   */
  private change = (change: Partial<PlanChoice>) => {
    const choice = { ...this.state, ...change };
    this.setState(choice);
    this.props.onFilterChange(choice);
  };

  /**
   * groupsOf is a function and not a list because the stages and segments on offer depend on the
   * projects and stages chosen.
   */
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
    // Without departments there is no step filter at all; an empty list still gives one, with the
    // states alone.
    const node = departments && this.makeChoice('节点', '全部节点', () => listNodeGroups(departments));
    const period = periodFilter(RANGES, this.state.range, range => this.change({ range }));
    return <FilterBar filters={[period, place, ...(node ? [node] : [])]}>{children}</FilterBar>;
  }
}
