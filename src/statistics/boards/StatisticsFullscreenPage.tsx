/*
 * Shows one chart of a board over the whole screen, sideways or upright as the route parameters
 * say. The outer page governs the orientation, while the connected view inside passes the board's
 * state to the chart page. That view starts no load on opening: it draws what the state already
 * holds, and reloads this one chart on focus after bills have changed.
 */
import { Component } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import { type EdgeInsets, SafeAreaInsetsContext } from 'react-native-safe-area-context';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { orientation } from '@/platform/orientation';
import { platform } from '@/platform/platform';
import { type BoardPageProps, connectBoard, makeHandlers } from './boardPage';
import { qualityBoard, safetyBoard } from './boards';
import { type ChartHandlers, ChartWebView } from './ChartWebView';
import { StatisticsHelper } from './StatisticsHelper';

class FullscreenChartView extends Component<BoardPageProps & { chartType: string }> {
  /**
   * The getter lets these handlers read the current props, although they are made only once.
   */
  private handlers: ChartHandlers = {
    ...makeHandlers(() => this.props),
    // The unlock comes before the pop, while this page is still mounted; its unmount then locks to
    // portrait.
    closeFullScreen: ({ landscape }) => {
      // An iPhone turns back only when it may stand in any position.
      if (platform.os === 'ios' && landscape) orientation.unlockAllOrientations?.();
      storage.pop(this.props.navigation, 1);
    },
  };
  private stopListening: (() => void) | null = null;
  /**
   * Starts at the index of the opening, so the first focus reloads nothing. If it opened at 4 and
   * a bill changes it to 5, the next focus reloads once.
   */
  private loadedIndex = this.props.updateIndex;

  componentDidMount() {
    this.stopListening = this.props.navigation.addListener('focus', this.renew);
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  /** Bills may have been changed in the list that the chart has opened. */
  private renew = () => {
    const { board, chartType, updateIndex, reloadChart } = this.props;
    if (this.loadedIndex === updateIndex) return;
    // Stored before the reload, so another focus with the same index stops at the check above.
    this.loadedIndex = updateIndex;
    reloadChart(board, chartType);
  };

  /**
   * With a single entry in `chartTypes`, figures of the board's other charts are not sent to this
   * page, even when the state holds them.
   */
  render() {
    const { chartType, statisticsData } = this.props;
    return (
      <ChartWebView
        statisticsData={statisticsData}
        chartTypes={[chartType]}
        loaderScript={StatisticsHelper.getLoaderFullScreenInjectedJS(chartType)}
        handlers={this.handlers}
      />
    );
  }
}

const FullscreenChart = connectBoard(FullscreenChartView);

/**
 * `StatisticsChartPage` pushes these three parameters under the same names.
 */
interface Props {
  navigation: Navigation;
  route: { params: { fullscreenChartType: string; statisticsType: string; landscape: boolean } };
}

/** Lying on its side, the phone has its notch beside the page. */
const clearOf = (insets: EdgeInsets | null) =>
  insets && {
    paddingTop: insets.top,
    paddingBottom: insets.bottom,
    paddingLeft: insets.left,
    paddingRight: insets.right,
  };

/** One chart over the whole screen. */
export class StatisticsFullscreenPage extends Component<Props> {
  /**
   * With the gesture off, a drag across the chart cannot close the page by accident.
   */
  static navigationOptions = { headerShown: false, gestureEnabled: false };
  private listeners: (() => void)[] = [];

  /**
   * Turns at once and again on each focus, because the blur listener has put the screen upright in
   * between.
   */
  componentDidMount() {
    const { navigation } = this.props;
    this.turn();
    this.listeners = [
      navigation.addListener('focus', this.turn),
      // The bills behind the chart are read upright.
      navigation.addListener('blur', () => orientation.lockToPortrait?.()),
    ];
  }

  componentWillUnmount() {
    for (const stop of this.listeners) stop();
    // The blur listener has been removed by now, so the lock is set here directly.
    orientation.lockToPortrait?.();
  }

  /**
   * An arrow function, since it is handed over as a bare listener and still needs `this.props`.
   */
  private turn = () => {
    if (this.props.route.params.landscape) orientation.lockToLandscape?.();
    else orientation.lockToPortrait?.();
  };

  /**
   * Without a provider above, `insets` is null; `clearOf` passes the null on and the style array
   * ignores it. The board is the safety one for any `statisticsType` other than `quality`.
   */
  render() {
    const { navigation, route } = this.props;
    const { fullscreenChartType, statisticsType, landscape } = route.params;
    return (
      <SafeAreaInsetsContext.Consumer>
        {insets => (
          <View style={[styles.page, clearOf(insets)]}>
            <StatusBar hidden={landscape} barStyle="dark-content" />
            <FullscreenChart
              navigation={navigation}
              board={statisticsType === 'quality' ? qualityBoard : safetyBoard}
              chartType={fullscreenChartType}
            />
          </View>
        )}
      </SafeAreaInsetsContext.Consumer>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: AppTheme.cardColor } });
