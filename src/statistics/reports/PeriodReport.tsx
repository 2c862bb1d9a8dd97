import { Component, type ReactNode } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { getCurrentWeek, type PeriodChoice } from '../portal/period/weeks';
import { StageReport } from './StageReport';

interface Props {
  navigation: Navigation;
  render(stageId: Id, period: PeriodChoice): ReactNode;
}

/** A report on one stage in one period: the current week, unless another one is chosen. */
export class PeriodReport extends Component<Props, { chosen?: PeriodChoice }> {
  state: { chosen?: PeriodChoice } = {};

  private choosePeriod = () =>
    storage.pushNext(this.props.navigation, 'SelectWeekPage', {
      para: this.period,
      callback: (chosen: PeriodChoice) => this.setState({ chosen }),
    });

  /** The portal keeps its pages for weeks. */
  private get period(): PeriodChoice {
    return this.state.chosen ?? getCurrentWeek();
  }

  render() {
    const { period } = this;
    return (
      <StageReport
        period={{ name: '时间', text: period.showText, onPress: this.choosePeriod }}
        render={stageId => this.props.render(stageId, period)}
      />
    );
  }
}
