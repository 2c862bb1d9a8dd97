/*
 * Hosts the quality and safety boards as tabs in the header and keeps the screen upright around
 * them. It locks to portrait on mount, on each focus, since a full-screen chart opened from a
 * board may have turned the phone, and on unmount. Leaving also resets the statistics module in
 * the store.
 */
import { Component } from 'react';
import { connect } from 'react-redux';
import { dispatchModuleReset } from '@/core/combine';
import type { Navigation } from '@/core/Navigation';
import { orientation } from '@/platform/orientation';
import { HeaderTabs } from '@/ui/bars/HeaderTabs';
import { STATISTICS_MODULE } from './boardState';
import { type Board, qualityBoard, safetyBoard } from './boards';
import { StatisticsChartPage } from './StatisticsChartPage';

interface Props {
  navigation: Navigation;
  dispatchModuleReset(moduleKey: string): void;
}

/** The boards of a project. */
class StatisticsContainerView extends Component<Props> {
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = this.props.navigation.addListener('focus', this.standUpright);
    this.standUpright();
  }

  componentWillUnmount() {
    this.stopListening?.();
    this.standUpright();
    this.props.dispatchModuleReset(STATISTICS_MODULE);
  }

  private standUpright = () => orientation.lockToPortrait?.();

  /**
   * `navigation` is read when the tab is drawn, not when the entry is built.
   */
  private toTab = (title: string, board: Board) => ({
    title,
    render: () => <StatisticsChartPage board={board} navigation={this.props.navigation} />,
  });

  /**
   * Fields are set from top to bottom, so this must stay below `toTab`, which would otherwise
   * still be undefined. Built once, the tabs keep the same array through every drawing.
   */
  private tabs = [this.toTab('质量', qualityBoard), this.toTab('安全', safetyBoard)];

  render() {
    return <HeaderTabs isEager navigation={this.props.navigation} tabs={this.tabs} />;
  }
}

export const StatisticsContainer = Object.assign(
  connect(null, { dispatchModuleReset })(StatisticsContainerView),
  {
    navigationOptions: { title: '', gestureEnabled: false },
  },
);
