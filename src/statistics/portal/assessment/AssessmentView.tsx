/*
 * Shows the completion rates of the plan in two tabs, one by project and segment, the other by
 * role. A choice in the filter header, a new `day`, a pull to refresh or a retry each lead to
 * `load`, which turns the choice into a filter and has the figures fetched into the store. Rows
 * open further pages and pass on the filter of the last load, so these cover the same selection.
 */
import { Component, type ReactElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import type { PlanFilter } from '@/api/plan';
import { dispatchModuleReset } from '@/core/combine';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { SegmentedTabView } from '@/ui/bars/SegmentedTabView';
import { RetryBar } from '@/ui/lists/listParts';
import { PagedFlatListView } from '@/ui/lists/PagedFlatListView';
import {
  EnterpriseFilterHeader,
  type PlanChoice,
  START,
  toPlanFilter,
} from '../filter/EnterpriseFilterHeader';
import { AssessListItem } from './AssessListItem';
import {
  ASSESS_MODULE,
  type AssessRoot,
  type AssessState,
  fetchData,
  type PlacedSegment,
  type ProjectCompletion,
  type RoleCompletion,
} from './assessState';
import { CompletionRateCard } from './CompletionRateCard';

interface Props extends AssessState {
  navigation: Navigation;
  /** On which the page was last opened. */
  day?: string;
  fetchData(filter: PlanFilter): void;
  dispatchModuleReset(moduleKey: string): void;
}

/** How well the internal plan was kept, by the departments and by the project teams. */
class AssessmentPage extends Component<Props, { tabIndex: number }> {
  state = { tabIndex: 0 };
  /**
   * The last choice made in the header. It isn't part of the state because rendering doesn't read
   * it.
   */
  private choice = START;
  /** Of the figures that show. */
  private filter = toPlanFilter(START);

  componentDidMount() {
    // The figures may be those of another tenant.
    this.props.dispatchModuleReset(ASSESS_MODULE);
    // Comes after the reset, so that the reset can't wipe what this load brings about.
    this.load();
  }

  /**
   * The figures themselves arrive as props and cause updates too. Without the comparison each
   * arrival would start another load.
   */
  componentDidUpdate({ day }: Props) {
    if (day !== this.props.day) this.load();
  }

  private load = () => {
    // Converted once per load and kept, so the pages opened later get this same object instead of
    // a fresh conversion.
    this.filter = toPlanFilter(this.choice);
    this.props.fetchData(this.filter);
  };

  private onFilterChange = (choice: PlanChoice) => {
    this.choice = choice;
    this.load();
  };

  /**
   * Undefined rows mean that nothing has come yet; only then do loading and errors take over the
   * list. Once there are rows they stay visible during a reload, and a failure shows as the retry
   * bar in the header.
   */
  private renderList<Row>(rows: Row[] | undefined, renderRow: (row: Row) => ReactNode): ReactElement {
    const { isLoading, error } = this.props;
    return (
      <PagedFlatListView<Row>
        dataArray={rows}
        isLoading={!rows && isLoading}
        refreshing={isLoading}
        error={rows ? null : error}
        onRefreshing={this.load}
        renderItemView={({ item }) => renderRow(item)}
        renderSeparatorView={() => null}
        renderHeaderView={() => (error ? <RetryBar onPress={this.load} /> : <View style={styles.header} />)}
        renderFooterView={() => <View style={styles.footer} />}
      />
    );
  }

  /**
   * An arrow function, since it is handed to the rows as a callback and needs `this`.
   */
  private openSegment = (item: PlacedSegment) =>
    storage.pushNext(this.props.navigation, 'AssessListPage', { item, filter: this.filter });

  /**
   * The role's fields are spread into the parameters, with the filter set last so that none of
   * them can replace it.
   */
  private openRole = (role: RoleCompletion) =>
    storage.pushNext(this.props.navigation, 'DevelopmentNodeListPage', {
      ...role,
      filterInfo: this.filter,
    });

  private renderProject = (project: ProjectCompletion) => (
    <AssessListItem item={project} onTitleAction={this.openSegment} />
  );

  private renderRole = (role: RoleCompletion) => (
    <CompletionRateCard
      name={role.responderTitle}
      rate={role.responderFinishedRate}
      counts={role}
      onPressName={() => this.openRole(role)}
    />
  );

  render() {
    // `dept` holds projects with their segments and `title` holds roles, which is why the two tabs
    // use different row renderers. The projects offered in the header come with the same answer
    // and are an empty list until then.
    const { dept, title, filter = [] } = this.props.data;
    return (
      <EnterpriseFilterHeader projects={filter} onFilterChange={this.onFilterChange}>
        <SegmentedTabView
          isCentred
          activeIndex={this.state.tabIndex}
          onChange={tabIndex => this.setState({ tabIndex })}
          sheets={[
            { title: '职能部门完成率', render: () => this.renderList(dept, this.renderProject) },
            { title: '项目团队完成率', render: () => this.renderList(title, this.renderRole) },
          ]}
        />
      </EnterpriseFilterHeader>
    );
  }
}

export const AssessmentView = connect(({ assessReducer }: AssessRoot) => assessReducer, {
  fetchData,
  dispatchModuleReset,
})(AssessmentPage);

const styles = StyleSheet.create({ header: { height: 10 }, footer: { height: 20 } });
