/*
 * Gives a tab to each child menu for which findView knows a view, and stores the id of the tab
 * that was chosen last. The same findView first sifts the menus and later supplies the component
 * to draw, so a new kind of tab has to be let in there.
 */
import { Component, type ReactNode } from 'react';
import { findViewByKey } from '@/core/findPage';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id, MenuNode } from '@/core/types';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { SegmentedTabView } from '@/ui/bars/SegmentedTabView';
import { NoDataView } from '@/ui/states/NoDataView';
import { findChosen, listChildMenus } from './listChildMenus';

interface Props {
  menuId?: Id;
  navigation: Navigation;
}

/** What a menu can show here; the joined models live on the server alone. */
const findView = ({ type, path }: MenuNode) => {
  // An empty type gives way to the path too, which ?? would not do.
  const kind = type || path;
  const isOffered =
    kind === 'DocVersionView' || (kind === 'DocIntegrationVersionView' && OfflineStateUtil.isOnLine());
  return isOffered ? findViewByKey(kind) : undefined;
};

/** The models, drawings and joined models of a design phase, a tab each. */
export class DocDesignView extends Component<Props, { tabIndex: number }> {
  /**
   * Sifted once, before state looks up its index in the result: tabIndex counts the menus that are
   * left, not all children.
   */
  private menus = listChildMenus(this.props.menuId).filter(findView);
  state = { tabIndex: findChosen(this.menus, storage.selectedDesignMenuId) };

  private onChangePage = (tabIndex: number) => {
    storage.selectedDesignMenuId = this.menus[tabIndex].id;
    this.setState({ tabIndex });
  };

  private renderTab(menu: MenuNode): ReactNode {
    const View = findView(menu);
    // The connection is asked about again here, so a tab listed while online can turn out empty
    // later.
    return View && <View menuId={menu.id} navigation={this.props.navigation} />;
  }

  render() {
    if (this.menus.length === 0) return <NoDataView text="暂无数据" />;
    return (
      <SegmentedTabView
        sheets={this.menus.map(menu => ({ title: menu.name ?? '', render: () => this.renderTab(menu) }))}
        activeIndex={this.state.tabIndex}
        onChange={this.onChangePage}
        isCentred
      />
    );
  }
}
