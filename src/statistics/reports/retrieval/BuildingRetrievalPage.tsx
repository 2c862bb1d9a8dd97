/*
 * Collects the conditions of a building search and pushes them to the result page. The state is
 * the form itself plus the option lists, which are requested on mounting. Each list row goes
 * through choose, which opens either a page or a sheet, and both hand their selection to
 * setChosen. Ranges and the completion period are written straight into the state. Nothing is
 * converted until search calls toConditions.
 */
import { Component } from 'react';
import { StyleSheet, Text } from 'react-native';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { AppTheme } from '@/framework/AppTheme';
import { ButtonRow } from '@/ui/buttons/ButtonRow';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { PeriodFields } from '@/ui/rows/PeriodFields';
import { type ConditionLists, getAllConditions } from './buildingRetrievalActions';
import { ListConditionRow, RangeConditionRow } from './ConditionRows';
import {
  type ConditionOption,
  emptyForm,
  LISTS,
  type ListName,
  RANGES,
  type RangeName,
  type RetrievalForm,
  toConditions,
} from './conditions';

const DAYS = { start: '开始日期', end: '结束日期' };
const FIRST_LISTS: ListName[] = [
  'buildingIds',
  'constructionDeptIds',
  'projectTypes',
  'deliveryStandards',
  'completionStandards',
];

interface State extends RetrievalForm {
  /** Missing until they are loaded. */
  options?: ConditionLists;
}

/** Looks for buildings in all projects by what is known of them. */
export class BuildingRetrievalPage extends Component<{ navigation: Navigation }, State> {
  static navigationOptions = { title: '楼栋检索' };

  state: State = { ...emptyForm };
  /**
   * Plain fields suffice for these two flags, as nothing drawn depends on them and a change takes
   * effect at once, without waiting for a render.
   */
  private isLoading = false;
  private isGone = false;

  componentDidMount() {
    this.loadOptions();
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  /**
   * Mounting and a tap on a list can both call this, and the guard lets them share one request.
   * The answer may arrive after the page has been left, in which case it is dropped.
   */
  private loadOptions = async () => {
    if (this.isLoading) return;
    this.isLoading = true;
    // After a failure the next tap on a list asks again.
    const options = await getAllConditions().catch(() => undefined);
    this.isLoading = false;
    if (!this.isGone) this.setState({ options });
  };

  /**
   * Works from the latest state and copies chosen, so the other lists keep their selections.
   */
  private setChosen = (name: ListName, options: ConditionOption[]) =>
    this.setState(({ chosen }) => ({ chosen: { ...chosen, [name]: options } }));

  private choose(name: ListName) {
    const { chosen, options } = this.state;
    const onOk = (selected: ConditionOption[]) => this.setChosen(name, selected);
    // Buildings are not among the loaded options. They are picked from a tree on a page of their
    // own, which returns them through the callback.
    if (name === 'buildingIds') {
      const params = { selectedBuildings: chosen[name], callback: onOk };
      return storage.pushNext(this.props.navigation, 'SelectBuildPage', params);
    }
    // While the first request is still running, this call returns without starting another.
    if (!options) this.loadOptions();
    SelectActionSheet.showMultiSelect({
      title: `选择${LISTS[name].title}`,
      items: options?.[name],
      selected: chosen[name],
      equal: (one, other) => isSameId(one.id, other.id),
      getItemText: ({ newTitle }) => newTitle,
      onOk,
    });
  }

  private search = () =>
    storage.pushNext(this.props.navigation, 'BuildingRetrievalResultPage', {
      params: toConditions(this.state),
    });

  private renderList = (name: ListName) => {
    // Taking out the last option leaves an empty array rather than no entry. toConditions treats
    // both alike and sends no condition for the list.
    const chosen = this.state.chosen[name] ?? [];
    return (
      <ListConditionRow
        key={name}
        title={LISTS[name].title}
        chosen={chosen}
        onPress={() => this.choose(name)}
        onDelete={({ id }) =>
          this.setChosen(
            name,
            chosen.filter(option => !isSameId(option.id, id)),
          )
        }
      />
    );
  };

  /**
   * A change holds just the bound that was edited, so the inner spread keeps the other one: after
   * "3" as minimum, a maximum of "9" gives both. It also works for a range that has no entry yet.
   */
  private renderRange = (name: RangeName) => (
    <RangeConditionRow
      key={name}
      title={RANGES[name].title}
      unit={RANGES[name].unit}
      values={this.state.ranges[name]}
      onChange={change =>
        this.setState(({ ranges }) => ({ ranges: { ...ranges, [name]: { ...ranges[name], ...change } } }))
      }
    />
  );

  /**
   * Resetting merges emptyForm into the state, so the loaded options survive and need no new
   * request.
   */
  render() {
    return (
      <FormPage
        footer={
          <FormFooter>
            <ButtonRow>
              <ButtonView type="outline" text="重置" onClick={() => this.setState(emptyForm)} />
              <ButtonView text="确定" onClick={this.search} />
            </ButtonRow>
          </FormFooter>
        }
      >
        <KLVListRow>{FIRST_LISTS.map(this.renderList)}</KLVListRow>
        <KLVListRow>{(Object.keys(RANGES) as RangeName[]).map(this.renderRange)}</KLVListRow>
        <KLVListRow>{this.renderList('buildingBasicTypes')}</KLVListRow>
        <KLVListRow style={styles.days}>
          <Text style={styles.title}>竣工日期</Text>
          <PeriodFields
            hints={DAYS}
            period={this.state.completion}
            onChange={completion => this.setState({ completion })}
          />
        </KLVListRow>
      </FormPage>
    );
  }
}

const styles = StyleSheet.create({
  days: { padding: AppTheme.pageMargin, gap: 10 },
  title: { fontSize: 16, color: AppTheme.textColor },
});
