/*
 * Shows the period, phase and version filters above the design board and reports each choice to
 * its owner as a `DesignFilter`. The header keeps the chosen entries in its own state, while the
 * phases and versions on offer come in as props. Choosing a phase puts the version back to all,
 * because versions are listed by phase.
 */
import { Component, type ReactNode } from 'react';
import { FilterBar } from '@/ui/filters/FilterBar';
import { choiceFilter, type DayRange, lastDays, periodFilter } from '@/ui/filters/filterPanels';
import type { DesignStatisticsState, DesignVersion } from './designStatistics';

export interface DesignFilter {
  designPhaseCodes: string[];
  versionSources: string[];
  range: DayRange;
}

interface Props {
  designPhaseCodes: DesignStatisticsState['designPhaseCodes'];
  versions: DesignStatisticsState['statisticsVersions'];
  onFilterChange(filter: DesignFilter): void;
  onOpen(): void;
  children: ReactNode;
}

interface Choice {
  name: string;
  code: string;
}

interface State {
  range: DayRange;
  phase: Choice;
  version: Choice;
}

/**
 * The number is one less than the days in the label: 6 for 近7天, 29 for 近30天.
 */
const RANGES = [lastDays('近7天', 6), lastDays('近30天', 29)];
/**
 * `toBoardQuery` compares with the literals 'phaseAll' and 'versionAll', so these codes and those
 * literals have to change together.
 */
const ALL_PHASES = { name: '全部阶段', code: 'phaseAll' };
const ALL_VERSIONS = { name: '全部版本', code: 'versionAll' };

const KINDS: Record<string, string | undefined> = { model: '（模型）', drawing: '（图纸）' };

/** Models and drawings of a phase have versions of the same name. */
const toChoices = (versions: DesignVersion[] = []): Choice[] =>
  versions
    .filter(({ name, versionSource }) => name && versionSource)
    .map(({ name, kind, versionSource }) => ({
      name: name + (KINDS[kind ?? ''] ?? ''),
      code: versionSource,
    }));

/** What the header stands for until the user chooses. */
export const START: DesignFilter = { designPhaseCodes: [], versionSources: [], range: RANGES[0] };

/** Which design work the board counts. */
export class DesignFilterHeader extends Component<Props, State> {
  state: State = { range: RANGES[0], phase: ALL_PHASES, version: ALL_VERSIONS };

  private change = (change: Partial<State>) => {
    // The merged values go to both `setState` and the owner. `this.state` may still hold the old
    // choice right after `setState`, so it can't be read back here.
    const { range, phase, version } = { ...this.state, ...change };
    this.setState({ range, phase, version });
    this.props.onFilterChange({
      designPhaseCodes: [phase.code],
      versionSources: [version.code],
      range,
    });
  };

  render() {
    const { designPhaseCodes, versions, onOpen, children } = this.props;
    const { range, phase, version } = this.state;
    const phases = [ALL_PHASES, ...designPhaseCodes.map(({ props: { name, code } }) => ({ name, code }))];
    // A phase whose versions haven't been loaded has no entry, and `toChoices` then gives an empty
    // list, leaving 全部版本 as the one choice.
    const ofPhase = [ALL_VERSIONS, ...toChoices(versions[phase.code])];
    return (
      <FilterBar
        filters={[
          periodFilter(RANGES, range, chosen => this.change({ range: chosen })),
          choiceFilter('设计阶段', phases, phase, chosen =>
            this.change({ phase: chosen, version: ALL_VERSIONS }),
          ),
          choiceFilter('版本', ofPhase, version, chosen => this.change({ version: chosen })),
        ]}
        onOpen={onOpen}
      >
        {children}
      </FilterBar>
    );
  }
}
