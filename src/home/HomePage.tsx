import { Component } from 'react';
import { Pressable } from 'react-native';
import { connect } from 'react-redux';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { MenuNode } from '@/core/types';
import { updateData } from '@/core/updateData';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { push } from '@/platform/push';
import { getMenuInfoById, getModuleAuthTargets, isAuthorityFresh, loadAuthoritys } from '@/services/rights';
import { type BottomTab, BottomTabs } from '@/ui/bars/BottomTabs';
import { TabCreateButton } from '@/ui/bars/TabCreateButton';
import { downloadIdentityInfo } from './downloadIdentityInfo';
import { followReplay } from './followReplay';
import { HomeCreateMenu } from './HomeCreateMenu';
import { PageBesideDrawer } from './HomeDrawer';
import { listCreateEntries } from './listCreateEntries';
import { MainPage } from './MainPage';
import { MyPage } from './MyPage';
import { SubscribePage } from './SubscribePage';
import { openPendingMessage, startProject } from './startProject';
import { TaskPage } from './TaskPage';

const PENDING_PUSH_DELAY_MS = 2000;
/** Stands for the modules on whose rights the create button depends. */
const SHORTCUTS = 'Domvale_Shortcut_For_Mobile';

const listRootMenus = () =>
  (getMenuInfoById('root').children ?? []).map(child => getMenuInfoById(child) as MenuNode);

const findTabMenu = (type: string) =>
  listRootMenus().findLast(menu => menu.type === type && menu.showType === 1);

interface Props {
  navigation: Navigation;
  route: { params?: { activeIndex?: number } };
  updateData(): void;
}

/** Where the user stands in a project: its modules, what he may create there, and his own page. */
class HomePageView extends Component<Props, { active: number; isLoading: boolean }> {
  state = { active: this.props.route.params?.activeIndex ?? 0, isLoading: false };
  private isGone = false;
  private stopListening: (() => void) | null = null;
  private stopReplay: (() => void) | null = null;
  private pendingPush: ReturnType<typeof setTimeout> | undefined;

  constructor(props: Props) {
    super(props);
    storage.setRootNavigation(props.navigation);
    storage.currentTab = this.state.active;
  }

  componentDidMount() {
    const { navigation } = this.props;
    // Before all else on a thin line: the next tap waits for them.
    this.askForRights();
    this.stopReplay = followReplay(this.props.updateData);
    startProject();
    openPendingMessage(navigation);
    this.pendingPush = setTimeout(() => push.firePushMessage(), PENDING_PUSH_DELAY_MS);
    this.stopListening = navigation.addListener('focus', this.loadRights);
    this.renewMenus();
    if (OfflineStateUtil.isOnLine()) downloadIdentityInfo(storage.loadProject()).then(this.redraw);
  }

  componentWillUnmount() {
    this.isGone = true;
    clearTimeout(this.pendingPush);
    this.stopReplay?.();
    this.stopListening?.();
  }

  /** Rights may have changed since they were stored. Without any, the user has to wait for them. */
  private async renewMenus() {
    const project = storage.loadProject();
    const isMissing = listRootMenus().length === 0;
    if (!OfflineStateUtil.isOnLine() || (!isMissing && isAuthorityFresh(project))) return;
    if (isMissing) this.setState({ isLoading: true });
    await loadAuthoritys(project, storage.loadLastTenant());
    if (this.isGone) return;
    this.setState({ isLoading: false });
    await this.askForRights();
    // A list that was opened meanwhile was drawn without them.
    if (!this.isGone && !this.props.navigation.isFocused()) this.props.updateData();
  }

  private redraw = () => {
    if (!this.isGone) this.forceUpdate();
  };

  private loadRights = () => {
    this.redraw();
    this.askForRights();
  };

  /** For what is still missing, at each return to this page: the first time there may have been no signal. */
  private async askForRights(): Promise<void> {
    const project = storage.loadProject();
    const ask = async ({ moduleCode, ignoreAuth }: MenuNode) => {
      if (!moduleCode || (ignoreAuth && moduleCode !== SHORTCUTS)) return;
      const loaded = await getModuleAuthTargets(project, moduleCode).catch(() => []);
      if (loaded.length > 0) this.redraw();
    };
    await Promise.all(listRootMenus().map(ask));
  }

  private onChange = (active: number) => {
    storage.currentTab = active;
    this.setState({ active });
  };

  private listTabs() {
    const { navigation } = this.props;
    const main = findTabMenu('MainPage');
    const subscribe = features.hasSubscribeModule() && findTabMenu('SubscribePage');
    const task = features.hasTaskModule() && findTabMenu('TaskPage');
    const before: BottomTab[] = [
      {
        key: 'MainPage',
        title: main?.name || '首页',
        icon: 'icon_main_main_page',
        render: () => <MainPage menuId={main?.id} navigation={navigation} isLoading={this.state.isLoading} />,
      },
    ];
    if (subscribe) {
      const title = subscribe.name || '订阅';
      before.push({
        key: 'SubscribePage',
        title,
        icon: 'icon_main_subscribe',
        render: () => <SubscribePage />,
      });
    }
    const after: BottomTab[] = [
      {
        key: 'MyPage',
        title: findTabMenu('MyPage')?.name || '我的',
        icon: 'icon_main_mine',
        render: () => <MyPage navigation={navigation} />,
      },
    ];
    if (task) {
      const title = task.name || '任务';
      after.unshift({ key: 'TaskPage', title, icon: 'icon_main_task', render: () => <TaskPage /> });
    }
    return { before, after };
  }

  private renderCreateButton() {
    if (listCreateEntries().length === 0) return undefined;
    return (
      <Pressable
        role="button"
        accessibilityLabel="新建"
        onPress={() => HomeCreateMenu.show(this.props.navigation)}
      >
        <TabCreateButton />
      </Pressable>
    );
  }

  render() {
    const { before, after } = this.listTabs();
    const tabs = [...before, ...after];
    return (
      <PageBesideDrawer>
        <BottomTabs
          tabs={tabs}
          active={Math.min(this.state.active, tabs.length - 1)}
          onChange={this.onChange}
          button={this.renderCreateButton()}
          buttonPlace={before.length}
        />
      </PageBesideDrawer>
    );
  }
}

export const HomePage = Object.assign(connect(null, { updateData })(HomePageView), {
  navigationOptions: { headerShown: false },
});
