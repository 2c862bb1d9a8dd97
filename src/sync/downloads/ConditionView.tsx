/*
 * Lets the user set the conditions of a download for one feature and starts it with the batch that
 * buildBatch makes of them. The feature decides what is shown: without states there is nothing to
 * choose, only the time of the last download. The option grids and the date picker change the
 * state, and download reads it when the button is tapped. Two flags outside the state guard the
 * waiting time: isBusy stops a second start, and isGone tells late results that the page was left.
 */
import { Component, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { ConditionTable } from '@/services/billDownloads/ConditionTable';
import { describeProblem, download } from '@/services/billDownloads/downloads';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { Card } from '@/ui/Card';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import {
  buildBatch,
  type Conditions,
  PERIODS,
  startConditions,
  toggle,
  toggleOne,
  toggleState,
  toShortDay,
} from './conditions';
import { type DownloadFeature, SOURCES } from './DownloadFeature';
import { OptionButton, OptionGrid } from './OptionButton';

const NOTHING_FOUND = '您选择的条件范围内无数据';

interface Props {
  navigation: Navigation;
  feature: DownloadFeature;
}

interface State extends Conditions {
  lastTime: string;
}

/** The user chooses what to take along. The download goes on when the page is closed. */
export class ConditionView extends Component<Props, State> {
  state: State = { ...startConditions(this.props.feature), lastTime: '' };
  /**
   * Plain fields, because nothing drawn depends on them and a second tap must see the change at
   * once, without waiting for a render.
   */
  private isBusy = false;
  private isGone = false;

  async componentDidMount() {
    const { type, states } = this.props.feature;
    // With states the page draws the condition groups and not lastTime, so the table need not be
    // read.
    if (states) return;
    // A table that can't be read counts as empty, and the time stays blank. The first record is
    // taken for the last download, so the order of the table matters.
    const [last] = await new ConditionTable(type).getAllRecords().catch(() => []);
    if (last && !this.isGone) this.setState({ lastTime: last.downloadTime });
  }

  componentWillUnmount() {
    this.isGone = true;
    // Takes the query toast down with the page. The download itself is not stopped, and end can
    // still tell a problem later.
    if (this.isBusy) Toast.hide();
  }

  private pickDay(end: 'from' | 'to') {
    // A day picked by hand takes the place of the preset period. It is cleared before the sheet
    // opens, so it stays cleared when the user picks no day.
    this.setState({ period: null });
    SelectActionSheet.showDate({
      value: this.state[end],
      onOk: date => this.setState(state => ({ ...state, [end]: date.getTime() })),
    });
  }

  private download = async () => {
    const { period, from, to } = this.state;
    if (this.isBusy) return;
    if (!OfflineStateUtil.isOnLine()) return Toast.info('请在网络模式下缓存单据', 2);
    // A preset period is enough by itself. Without one both days are needed: a start day with no
    // end day stops here, before any request.
    if (!period && !(from && to)) return Toast.info('请先设置完整时间范围', 2);
    // Set before the first await, so that a second tap during the query returns at the check
    // above.
    this.isBusy = true;
    Toast.loading('正在查询', 0, undefined, false);
    try {
      // False means that nothing matched the conditions. Success is passed to end as the empty
      // text.
      const isFound = await download(buildBatch(this.props.feature, this.state));
      this.end(isFound ? '' : NOTHING_FOUND);
    } catch (error) {
      this.end(describeProblem(error));
    }
  };

  /**
   * Frees the button first, so the user can try again after a problem. A problem is told even when
   * the page is gone; a success then needs nothing more, since componentWillUnmount has hidden the
   * toast.
   */
  private end(problem: string) {
    this.isBusy = false;
    if (problem) return Toast.info(problem, 2);
    if (this.isGone) return;
    Toast.hide();
    // The user may have opened another page on top during the query; then this one is left where
    // it is.
    if (this.props.navigation.isFocused()) storage.pop(this.props.navigation);
  }

  private renderGroup(name: string, options: ReactNode) {
    return (
      <Card style={styles.card}>
        <View style={styles.title}>
          <View style={styles.rule} />
          <Text style={styles.name}>{name}</Text>
          <View style={styles.rule} />
        </View>
        {options}
      </Card>
    );
  }

  /**
   * Either both days are marked as chosen or neither is: they count only while no preset period is
   * set.
   */
  private renderDay(end: 'from' | 'to', placeholder: string) {
    const time = this.state[end];
    return (
      <OptionButton
        text={time ? toShortDay(time) : placeholder}
        isChosen={!this.state.period}
        onPress={() => this.pickDay(end)}
      />
    );
  }

  private renderPeriod() {
    // The text of a period is also its value in the grid, so no two entries of PERIODS may share a
    // text.
    const { period } = this.state;
    return (
      <>
        <OptionGrid
          options={PERIODS.map(({ text }) => ({ text, value: text }))}
          columns={3}
          chosen={[period?.text ?? '']}
          onPress={text => this.setState({ period: PERIODS.find(known => known.text === text) ?? null })}
        />
        <View style={styles.days}>
          {this.renderDay('from', '起始日期')}
          <Text style={styles.dash}>—</Text>
          {this.renderDay('to', '终止日期')}
        </View>
      </>
    );
  }

  private renderTypes() {
    const { types, isTypeOffered = () => true } = this.props.feature;
    if (!types) return null;
    return this.renderGroup(
      '单据类型',
      <OptionGrid
        options={types.filter(({ value }) => isTypeOffered(value))}
        columns={3}
        chosen={this.state.types}
        onPress={value => this.setState(({ types: chosen }) => ({ types: toggleOne(chosen, value) }))}
      />,
    );
  }

  private renderConditions() {
    // Types also decide whether the source group appears. Measurement has states but no types, so
    // it shows only the period and the states, while quality shows all four groups.
    const { states, types } = this.props.feature;
    if (!states) return <Text style={styles.last}>{`上次缓存时间：${this.state.lastTime}`}</Text>;
    return (
      <>
        {this.renderTypes()}
        {this.renderGroup('时间范围', this.renderPeriod())}
        {this.renderGroup(
          '单据状态',
          <OptionGrid
            options={states}
            columns={4}
            chosen={this.state.states}
            onPress={value => this.setState(({ states: chosen }) => ({ states: toggleState(chosen, value) }))}
          />,
        )}
        {types &&
          this.renderGroup(
            '单据来源',
            <OptionGrid
              options={SOURCES}
              columns={3}
              chosen={this.state.sources}
              onPress={value => this.setState(({ sources }) => ({ sources: toggle(sources, value) }))}
            />,
          )}
      </>
    );
  }

  render() {
    return (
      <FormPage
        footer={
          <FormFooter>
            <ActionButton text="缓存" onPress={this.download} />
          </FormFooter>
        }
      >
        {this.renderConditions()}
      </FormPage>
    );
  }
}

const styles = StyleSheet.create({
  card: {
    padding: 12,
  },
  title: { marginBottom: 12, flexDirection: 'row', justifyContent: 'center', alignItems: 'center', gap: 10 },
  rule: { width: 16, height: 1, backgroundColor: AppTheme.iconColor },
  name: { fontSize: 15, lineHeight: 21, fontWeight: '600', color: AppTheme.secondTextColor },
  days: { marginTop: 8, flexDirection: 'row', alignItems: 'center' },
  dash: { width: 32, textAlign: 'center', color: AppTheme.thirdTextColor },
  last: { marginTop: 24, fontSize: 15, lineHeight: 22, textAlign: 'center', color: AppTheme.secondTextColor },
});
