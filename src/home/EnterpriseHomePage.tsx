/*
 * Builds the tabs of the enterprise portal from the stored root menus, and its header from the
 * active tab. Menus are read anew at each render, so `loadRights` has only to redraw when an
 * answer arrives. Every redraw ends in `componentDidUpdate`, which sets the header again.
 */
import { Component, type Ref } from 'react';
import { findPageByKey } from '@/core/findPage';
import { hasPassed } from '@/core/hasPassed';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { MenuNode } from '@/core/types';
import { hex_md5 } from '@/framework/digest';
import { getMenuInfoById, getModuleAuthTargets, loadAuthoritys } from '@/services/rights';
import { BottomTabs } from '@/ui/bars/BottomTabs';
import { HeaderTitle } from '@/ui/bars/HeaderTitle';
import { loadIcon } from '@/ui/icons/loadIcon';
import { followReplay } from './followReplay';
import { startPortal } from './startProject';

const RIGHTS_LAST_MS = 600_000;
const { enterprise } = storage;

/** Without any menu the user can still go to a project, or sign out. */
const ownPage: MenuNode = { id: 4, name: '我的', type: 'SettingPage' };

/**
 * A root without children gives an empty list.
 */
const listRootMenus = () =>
  (getMenuInfoById('root', enterprise).children ?? []).map(id => getMenuInfoById(id, enterprise) as MenuNode);

const listTabMenus = (): MenuNode[] => {
  const menus = listRootMenus().filter(
    ({ name, type, showType }) => showType === 1 && name && findPageByKey(type),
  );
  // Never empty, so the last index used for clamping is at least 0.
  return menus.length > 0 ? menus : [ownPage];
};

/** A page that has its say in the header while its tab is active. */
interface TabPage {
  renderHeader?(navigation: Navigation, menu: MenuNode, index: number): object;
}

interface Props {
  navigation: Navigation;
  route: { params?: { activeIndex?: number; title?: string } };
}

/** The enterprise portal: a tab for each top menu. */
export class EnterpriseHomePage extends Component<Props, { active: number }> {
  static navigationOptions = { title: '', headerLeft: () => null };

  state = { active: this.props.route.params?.activeIndex ?? 0 };
  /**
   * By tab index, filled through the refs of `renderPage`; an entry is null while its page isn't
   * mounted.
   */
  private pages: (TabPage | null)[] = [];
  private lastLoad = 0;
  private isGone = false;
  private stopReplay: (() => void) | null = null;

  /**
   * The field initializers run right after `super`, so `state.active` is already set when it is
   * copied to `storage`.
   */
  constructor(props: Props) {
    super(props);
    storage.setRootNavigation(props.navigation);
    storage.currentTab = this.state.active;
  }

  componentDidMount() {
    this.stopReplay = followReplay();
    startPortal();
    this.updateHeader();
    this.loadRights();
  }

  componentDidUpdate() {
    this.updateHeader();
  }

  componentWillUnmount() {
    this.isGone = true;
    this.stopReplay?.();
  }

  private redraw = () => {
    if (!this.isGone) this.forceUpdate();
  };

  private async loadRights() {
    // Set before the wait, so that a return to the first tab during a slow load doesn't start a
    // second one.
    this.lastLoad = Date.now();
    await loadAuthoritys(enterprise);
    this.redraw();
    // Read after the load, so these are the new menus. Each answer redraws on its own, and a
    // failed one doesn't hold up the others.
    for (const { moduleCode, ignoreAuth } of listRootMenus()) {
      if (moduleCode && !ignoreAuth)
        getModuleAuthTargets(enterprise, moduleCode).then(this.redraw, () => undefined);
    }
  }

  private onChange = (active: number) => {
    storage.currentTab = active;
    this.setState({ active });
    if (active === 0 && hasPassed(RIGHTS_LAST_MS, this.lastLoad)) this.loadRights();
  };

  private updateHeader() {
    const { navigation, route } = this.props;
    const menus = listTabMenus();
    // Menus can become fewer after a load: with `active` 4 and three tabs left, index 2 is used.
    const active = Math.min(this.state.active, menus.length - 1);
    const own = this.pages[active]?.renderHeader?.(navigation, menus[active], active);
    // The page's own options come last and win over these defaults.
    navigation.setOptions({
      headerShown: true,
      headerTitle: HeaderTitle,
      headerRight: undefined,
      title: route.params?.title ?? menus[active].name,
      ...own,
    });
  }

  private renderPage(menu: MenuNode, index: number) {
    // `listTabMenus` has dropped menus without a page, but doesn't check `ownPage`: its type must
    // stay known to `findPageByKey`.
    const Page = findPageByKey(menu.type)!;
    const keepPage: Ref<TabPage> = page => {
      this.pages[index] = page;
    };
    return <Page ref={keepPage} menuId={menu.id} navigation={this.props.navigation} />;
  }

  render() {
    const menus = listTabMenus();
    // Pages read their menus once, so new menus need new pages.
    const menusKey = hex_md5(JSON.stringify(storage.loadAuthority('availableMenus', [], enterprise).items));
    // A changed key makes React discard all pages with their state; the same menus give the same
    // key, so other redraws keep them.
    return (
      <BottomTabs
        key={menusKey}
        tabs={menus.map((menu, index) => ({
          key: String(menu.id),
          title: menu.name ?? '',
          icon: loadIcon(menu.icon) ?? loadIcon(menu.type, 'icon_main_main_page'),
          render: () => this.renderPage(menu, index),
        }))}
        active={Math.min(this.state.active, menus.length - 1)}
        onChange={this.onChange}
      />
    );
  }
}
