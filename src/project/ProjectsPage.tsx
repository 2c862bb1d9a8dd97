/*
 * Lists a tenant's projects page by page, and makes the chosen one current. `fetchData` loads rows
 * and rights side by side, and the list reports back through `onListChange`, which may choose a
 * lone project by itself. A tap and that automatic choice both go through `choose`: it loads the
 * rights for the project, saves the choice and opens the home page. As the page can be left during
 * the waiting, the steps after it look at `isGone` first.
 */
import { Component, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import { ChoiceCard } from '@/account/ChoiceCard';
import { SignOutLink } from '@/account/SignOutLink';
import { SmallButton } from '@/bills/list/SmallButton';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { ProjectInfo, TenantId } from '@/core/types';
import type { UpdateDataState } from '@/core/updateData';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { NotCached } from '@/services/basicData/NotCached';
import { getProjectsAvailable, toProjectInfo } from '@/services/projectBasics';
import { hasProjectsModifyAllRight, loadAuthoritys, loadProjectAuthority } from '@/services/rights';
import {
  findUserTenant,
  registerForPush,
  requireOpenedProject,
  saveProjectChoice,
} from '@/services/tenantProjectApi';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import type { PagingState } from '@/ui/lists/paging';
import { SearchView } from '@/ui/search/SearchView';
import { NoDataView } from '@/ui/states/NoDataView';
import { addItem } from './bars';
import { ProjectEmptyView } from './ProjectEmptyView';

const PAGE_SIZE = 35;

interface Props extends UpdateDataState {
  navigation: Navigation;
  /** Without a tenant, as from a menu, the current one. */
  route: { params?: { tenantId?: TenantId } };
}

interface State {
  /**
   * Set once the first load has ended, even in failure, and not taken back: the search field then
   * stays while later loads run.
   */
  hasList: boolean;
  keywords: string;
}

/** The projects of a tenant; the one that is tapped becomes the project that the whole app works in. */
class ProjectsView extends Component<Props, State> {
  state: State = { hasList: false, keywords: '' };
  /**
   * Fixed when the page is built; later route parameters don't change it.
   */
  private tenantId = this.props.route.params?.tenantId ?? storage.loadLastTenant();
  /**
   * Kept out of the state, so that typing neither renders the page nor starts a query.
   */
  private typed = '';
  private list = createRef<PagedDataListBase<ProjectInfo>>();
  private isGone = false;
  /**
   * True while the loading toast belongs to this page, so that leaving hides that one and not
   * somebody else's message.
   */
  private isChoosing = false;
  private hasChosenAlone = false;
  /**
   * Shared by the loads of the list: further pages and searches wait for the same answer instead
   * of asking again.
   */
  private rights?: Promise<void>;

  componentDidMount() {
    const { navigation } = this.props;
    if (!storage.getRootNavigation()) storage.setRootNavigation(navigation);
  }

  componentWillUnmount() {
    this.isGone = true;
    if (this.isChoosing) Toast.hide();
  }

  private async loadRights() {
    // Without an answer the next load of the list asks again.
    if (!(await loadProjectAuthority(this.tenantId))) this.rights = undefined;
    // The header belongs to a page that may be gone by now, and the button to those who may create
    // projects.
    if (this.isGone || !hasProjectsModifyAllRight()) return;
    this.props.navigation.setOptions({ headerRight: addItem('创建项目', this.create) });
  }

  /** The rows show what the user may do, so they come with the rights. */
  private fetchData = async (page: number) => {
    // `loadRights` waits before it can clear the field, so its clearing comes after this
    // assignment and isn't overwritten by it.
    this.rights ??= this.loadRights();
    const list = getProjectsAvailable(page, PAGE_SIZE, this.state.keywords, this.tenantId);
    const [answer] = await Promise.all([list, this.rights]);
    // No answer reads as an empty last page, so the list doesn't ask for more.
    return answer?.data ?? { content: [], last: true };
  };

  private onListChange = ({ rows, loading, failed }: PagingState<ProjectInfo>) => {
    // A load under way says nothing yet about how many projects there are.
    if (loading) return;
    this.setState({ hasList: true });
    if (!failed && rows.length === 1) this.chooseAlone(rows[0]);
  };

  /** Who has no project yet need not be asked when there is only one. From a portal he came to see the list. */
  private chooseAlone(project: ProjectInfo) {
    // Once per page: if the choice fails, a refresh of the list doesn't repeat it, but a tap still
    // can.
    if (storage.loadProject() !== '0' || this.hasChosenAlone) return;
    this.hasChosenAlone = true;
    this.choose(project);
  }

  private choose = async (project: ProjectInfo) => {
    const { tenantId } = this;
    try {
      // Throws for a project that can't be entered; its message is shown and nothing has been
      // loaded or changed.
      requireOpenedProject(project.id);
    } catch (error) {
      return Toast.info((error as Error).message, 2);
    }
    this.isChoosing = true;
    Toast.loading();
    const isLoaded = await loadAuthoritys(project.id, tenantId);
    // `componentWillUnmount` has already hidden the toast, as `isChoosing` was still set.
    if (this.isGone) return;
    this.isChoosing = false;
    // He reads a message by now, which the home page would close.
    if (!this.props.navigation.isFocused()) return Toast.hide();
    const tenant = findUserTenant(tenantId);
    // Checked before saving, so a failure leaves the earlier choice as it was.
    if (!isLoaded || !tenant) return Toast.info('获取权限失败', 1.5);
    Toast.hide();
    // Asked before the choice is saved, since afterwards there is one.
    const isFirstChoice = !storage.hasChoose();
    saveProjectChoice(tenant, project);
    // Whoever had chosen one before was registered when he signed in.
    if (isFirstChoice) registerForPush();
    // Comes last, so that the home page finds the new project saved.
    storage.gotoHomePage(this.props.navigation);
  };

  private onChangeText = (text: string) => {
    this.typed = text;
  };

  /**
   * The new `keywords` reach the list as its `query`. Blank input is trimmed to an empty text and
   * so ends the search.
   */
  private search = () => this.setState({ keywords: this.typed.trim() });

  private create = () => storage.pushNext(this.props.navigation, 'ProjectEditPage');

  private manage = (project: ProjectInfo) =>
    storage.pushNext(this.props.navigation, 'ProjectCenterPage', { projectInfo: toProjectInfo(project) });

  private renderRow = ({ item }: { item: ProjectInfo }) => (
    <ChoiceCard
      name={item.name}
      icon="icon_project_under_construction"
      isSelected={storage.isCurrentProject(item.id)}
      accessory={
        hasProjectsModifyAllRight() && (
          <SmallButton icon="icon_edit_pen" label={`管理${item.name}`} onPress={() => this.manage(item)} />
        )
      }
      onPress={() => this.choose(item)}
    />
  );

  /** Without one there are no settings either, in which its user could sign out. */
  private get hasHome() {
    // A project that was chosen once may since have been refused to the user; then he has no home
    // page either.
    return storage.hasChoose() && !storage.isScopeRefused(storage.loadProject());
  }

  private renderEmpty = () => {
    // Whoever has some there has to go online, and not to his administrator.
    if (!OfflineStateUtil.isOnLine()) return <NoDataView text={new NotCached('项目').message} />;
    // Comes before the look at the rights: a search without hits doesn't mean that there are no
    // projects, so it must not offer to create the first.
    if (this.state.keywords) return <NoDataView text="很抱歉，没有找到相关的内容" />;
    if (!hasProjectsModifyAllRight()) {
      return this.hasHome ? (
        <NoDataView text="暂无数据" />
      ) : (
        <NoDataView text={'暂无数据\n请联系管理员分配项目'} onRefresh={() => this.list.current?.refresh()} />
      );
    }
    // A navigation without `getState` gives undefined here, which isn't 1, so the way back is
    // offered.
    const isFirstPage = this.props.navigation.getState?.().routes.length === 1;
    const cancel = isFirstPage ? undefined : () => storage.goBack(this.props.navigation);
    return <ProjectEmptyView onCreate={this.create} onCancel={cancel} />;
  };

  render() {
    const { hasList, keywords } = this.state;
    return (
      <View style={styles.page}>
        {hasList && <SearchView placeholder="搜索" onSearch={this.search} onChangeText={this.onChangeText} />}
        <PagedDataListBase<ProjectInfo>
          ref={this.list}
          fetchData={this.fetchData}
          keyOf={({ id }) => id}
          query={keywords}
          updateIndex={this.props.updateIndex}
          renderItemView={this.renderRow}
          renderEmptyView={this.renderEmpty}
          renderSeparatorView={() => null}
          onChange={this.onListChange}
        />
        {hasList && !this.hasHome && <SignOutLink />}
      </View>
    );
  }
}

const mapState = ({ updateData }: { updateData: UpdateDataState }) => updateData;

/**
 * The options go onto the connected component, since that is the one exported; on the inner class
 * they would not be found.
 */
export const ProjectsPage = Object.assign(connect(mapState)(ProjectsView), {
  navigationOptions: { title: '项目列表' },
});

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
});
