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

/** A report on one stage in one period; the current week is proposed. */
export class PeriodReport extends Component<Props, { period: PeriodChoice }> {
  state = { period: getCurrentWeek() };

  private choosePeriod = () =>
    storage.pushNext(this.props.navigation, 'SelectWeekPage', {
      para: this.state.period,
      callback: (period: PeriodChoice) => this.setState({ period }),
    });

  render() {
    const { period } = this.state;
    return (
      <StageReport
        period={{ name: '时间', text: period.showText, onPress: this.choosePeriod }}
        render={stageId => this.props.render(stageId, period)}
      />
    );
  }
}
