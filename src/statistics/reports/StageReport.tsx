/*
 * Loads the stages, lets the user pick one from a sheet and hands its id to the render prop, which
 * draws the report below the filter bar. The choice is kept in this component's state; until there
 * is one, the first stage stands in.
 */
import { Component, type ReactNode } from 'react';
import type { Id } from '@/core/types';
import { type BarFilter, FilterBar } from '@/ui/filters/FilterBar';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { listStages } from './loadStages';

interface StageChoice {
  id: Id;
  name: string;
}

interface Props {
  /** Stands beside the stage. */
  period?: BarFilter;
  render(stageId: Id): ReactNode;
}

/**
 * A stage named like its project is shown once; otherwise project A with stage B reads "A B".
 */
const loadStageChoices = async (): Promise<StageChoice[]> =>
  (await listStages()).map(({ id, name, projectName }) => ({
    id,
    name: name === projectName ? name : `${projectName} ${name}`,
  }));

/** A report on one stage; the first stage is proposed. */
export class StageReport extends Component<Props, { chosen?: StageChoice }> {
  state: { chosen?: StageChoice } = {};

  /**
   * indexOf compares by identity, so chosen has to be an element of this very array to be marked
   * in the sheet.
   */
  private choose(stages: StageChoice[], chosen: StageChoice) {
    SelectActionSheet.show({
      title: '选择分期',
      items: stages,
      selectedIndex: stages.indexOf(chosen),
      getItemText: ({ name }) => name,
      onSelected: stage => this.setState({ chosen: stage }),
    });
  }

  private renderReport = (stages: StageChoice[]) => {
    const chosen = this.state.chosen ?? stages[0];
    // An empty list leaves nothing to propose, and the render prop is then not called at all.
    if (!chosen) return <NoDataView type={NoDataView.TYPE_NO_DATA} text="暂无数据" />;
    const { period, render } = this.props;
    const stage = { name: '分期', text: chosen.name, onPress: () => this.choose(stages, chosen) };
    return <FilterBar filters={period ? [stage, period] : [stage]}>{render(chosen.id)}</FilterBar>;
  };

  render() {
    return <Loaded followsWrites={false} fetchData={loadStageChoices} render={this.renderReport} />;
  }
}
