import { Component } from 'react';
import { Pressable } from 'react-native';
import { connect } from 'react-redux';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { MenuNode } from '@/core/types';
import { updateData } from '@/core/updateData';
import { overlay } from '@/framework/overlay';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { push } from '@/platform/push';
import {
  getMenuInfoById,
  getModuleAuthTargets,
  isAuthorityFresh,
  listWithReferred,
  loadAuthoritys,
} from '@/services/rights';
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

/** Asks at each call until there was an answer, and never twice at once. */
const untilAnswered = (ask: () => Promise<boolean>) => {
  let asked: Promise<void> | undefined;
  return (): Promise<void> => {
    asked ??= ask().then(isAnswered => {
      if (!isAnswered) asked = undefined;
    });
    return asked;
  };
};

interface Props {
  navigation: Navigation;
  /** `isBack`: from the choice of a tenant, where he has chosen none. */
  route: { params?: { activeIndex?: number; isBack?: boolean } };
  updateData(): void;
}

/** Where the user stands in a project: its modules, what he may create there, and his own page. */
class HomePageView extends Component<Props, { active: number; isLoading: boolean; hasFailed: boolean }> {
  state = { active: this.props.route.params?.activeIndex ?? 0, isLoading: false, hasFailed: false };
  private isGone = false;
  private stops: (() => void)[] = [];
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
    this.stops = [
      followReplay(this.props.updateData),
      navigation.addListener('focus', this.renew),
      // The first time there may have been no signal.
      deviceEvents.on('mainRefresh', this.renew),
    ];
    startProject();
    openPendingMessage(navigation);
    this.pendingPush = setTimeout(() => push.firePushMessage(), PENDING_PUSH_DELAY_MS);
    this.renew();
  }

  componentWillUnmount() {
    this.isGone = true;
    clearTimeout(this.pendingPush);
    for (const stop of this.stops) stop();
  }

  private redraw = () => {
    if (!this.isGone) this.forceUpdate();
  };

  /** For what the server hasn't answered yet. */
  private renew = async () => {
    this.redraw();
    this.renewIdentity();
    await this.renewMenus();
    this.askForRights();
  };

  /** Rights may have changed since they were stored. Without any, the user has to wait for them. */
  private renewMenus = untilAnswered(async () => {
    const project = storage.loadProject();
    const isMissing = listRootMenus().length === 0;
    if (!OfflineStateUtil.isOnLine()) return false;
    if (!isMissing && isAuthorityFresh(project)) return true;
    if (isMissing) this.setState({ isLoading: true });
    // He was led to the others before, and has come back without one: here he can still sign out.
    const mayStay = this.props.route.params?.isBack && storage.isScopeRefused(project);
    const isLoaded = await loadAuthoritys(project, storage.loadLastTenant());
    if (this.isGone) return true;
    const isRefused = storage.isScopeRefused(project);
    this.setState({ isLoading: false, hasFailed: !isLoaded && !isRefused });
    if (isRefused && !mayStay) return this.leaveProject();
    await this.askForRights();
    this.renewLists();
    return isLoaded;
  });

  /** It was deleted, or the user taken out of it. Whoever reads something in it is led away when he comes back. */
  private leaveProject(): boolean {
    const { navigation } = this.props;
    // What was never sent can be looked at only from here.
    if (storage.isUnsentProject(storage.loadProject()) || !navigation.isFocused()) return false;
    // The drawer may be open by now.
    overlay.hideAll();
    Toast.info('获取权限失败', 1.5);
    storage.gotoSwitchProject(navigation);
    return true;
  }

  private renewIdentity = untilAnswered(async () => {
    const before = !!storage.isSGDW();
    const isAnswered = await downloadIdentityInfo(storage.loadProject());
    this.redraw();
    if (!!storage.isSGDW() !== before) this.renewLists();
    return isAnswered && OfflineStateUtil.isOnLine();
  });

  /** A list that was opened meanwhile was drawn without what is known now. */
  private renewLists() {
    if (!this.isGone && !this.props.navigation.isFocused()) this.props.updateData();
  }

  private async askForRights(): Promise<void> {
    const project = storage.loadProject();
    const codes = listRootMenus()
      .filter(({ moduleCode, ignoreAuth }) => !ignoreAuth || moduleCode === SHORTCUTS)
      .flatMap(({ moduleCode }) => listWithReferred(moduleCode));
    const ask = async (code: string) => {
      const loaded = await getModuleAuthTargets(project, code).catch(() => []);
      if (loaded.length > 0) this.redraw();
    };
    await Promise.all(codes.map(ask));
  }

  private onChange = (active: number) => {
    storage.currentTab = active;
    this.setState({ active });
  };

  private listTabs() {
    const { navigation } = this.props;
    const { isLoading, hasFailed } = this.state;
    const main = findTabMenu('MainPage');
    const subscribe = features.hasSubscribeModule() && findTabMenu('SubscribePage');
    const task = features.hasTaskModule() && findTabMenu('TaskPage');
    const before: BottomTab[] = [
      {
        key: 'MainPage',
        title: main?.name || '首页',
        icon: 'icon_main_main_page',
        render: () => (
          <MainPage
            menuId={main?.id}
            navigation={navigation}
            isLoading={isLoading}
            onRetry={hasFailed ? this.renew : undefined}
          />
        ),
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
