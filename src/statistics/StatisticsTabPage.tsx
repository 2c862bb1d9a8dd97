/*
 * Shows the quality and safety boards under a tab bar in the header. Both boards are mounted from
 * the start and the tab index only decides which one is displayed, so a switch loses neither
 * filters nor drawn charts. The screen is locked upright on mount, on each focus and on unmount,
 * and leaving also resets the statistics module in the store.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import { dispatchModuleReset } from '@/core/combine';
import type { Navigation } from '@/core/Navigation';
import { AppTheme } from '@/framework/AppTheme';
import { orientation } from '@/platform/orientation';
import { KLVTabBar } from '@/ui/KLVTabBar';
import { STATISTICS_MODULE } from './boardState';
import { qualityBoard, safetyBoard } from './boards';
import { StatisticsChartPage } from './StatisticsChartPage';

interface Props {
  navigation: Navigation;
  dispatchModuleReset(moduleKey: string): void;
}

/**
 * The titles also serve as React keys, so they must differ.
 */
const TABS = [
  { title: '质量', board: qualityBoard },
  { title: '安全', board: safetyBoard },
];

/** The boards of a project. Both stay as they are while the other one shows. */
class StatisticsTabPage extends Component<Props, { tabIndex: number }> {
  state = { tabIndex: 0 };
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    const { navigation } = this.props;
    this.stopListening = navigation.addListener('focus', this.standUpright);
    // Locks at once instead of waiting for a focus event.
    this.standUpright();
    navigation.setOptions({
      headerTitle: () => (
        <KLVTabBar tabs={TABS} activeTab={0} goToTab={tabIndex => this.setState({ tabIndex })} />
      ),
    });
  }

  componentWillUnmount() {
    this.stopListening?.();
    this.standUpright();
    this.props.dispatchModuleReset(STATISTICS_MODULE);
  }

  /**
   * Where the platform offers no lock, the optional call does nothing.
   */
  private standUpright = () => orientation.lockToPortrait?.();

  render() {
    return (
      <View style={styles.page}>
        {TABS.map(({ title, board }, index) => (
          <View key={title} style={index === this.state.tabIndex ? styles.page : styles.hidden}>
            <StatisticsChartPage board={board} navigation={this.props.navigation} />
          </View>
        ))}
      </View>
    );
  }
}

/**
 * The options are set on the connected component, because that is the one others import.
 */
export const StatisticsContainer = Object.assign(connect(null, { dispatchModuleReset })(StatisticsTabPage), {
  navigationOptions: { title: '', gestureEnabled: false },
});

/**
 * `display: 'none'` takes a board out of the layout without unmounting it.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  hidden: { display: 'none' },
});
