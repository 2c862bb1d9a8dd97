/*
 * Lists the names of one top category per header tab and hands the chosen one to the callback in
 * the route params, then goes back. The title of the active tab is also the category name given to
 * fetchNames. Next to this, a check of the user's rights decides whether the header gets a button
 * for adding a name.
 */
import { Component } from 'react';
import { askTwice } from '@/core/askTwice';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { isEquipmentModifyType } from '@/services/rights';
import { BarItems } from '@/ui/bars/BarItems';
import { KLVTabBar } from '@/ui/bars/KLVTabBar';
import { Loaded } from '@/ui/states/Loaded';
import { getSpecificationStr } from '../acceptance/billSections';
import type { FacilityNameEntry, NameRequest } from './FacilityNameEntry';
import { fetchNames } from './facilityNames';
import { NamedList } from './NamedList';

interface Props {
  navigation: Navigation;
  route: { params: NameRequest };
}

const TABS = [{ title: '材料类型' }, { title: '设备类型' }];

/** Lets the user choose a material or a piece of equipment. */
export class FacilityNameListPage extends Component<Props, { activeTab: number }> {
  static navigationOptions = { title: '', gestureEnabled: false };

  state = { activeTab: 0 };
  /**
   * Set on unmount, so that a late answer about the rights neither alters the header nor shows a
   * toast for a page already left.
   */
  private isClosed = false;

  componentDidMount() {
    this.props.navigation.setOptions({
      headerTitle: () => (
        <KLVTabBar tabs={TABS} activeTab={0} goToTab={activeTab => this.setState({ activeTab })} />
      ),
    });
    this.offerNew();
  }

  componentWillUnmount() {
    this.isClosed = true;
  }

  private offerNew = async () => {
    const { navigation, route } = this.props;
    // A failed check becomes null, kept apart from false: null shows the toast, while false just
    // leaves the button out.
    const mayAdd = await askTwice(isEquipmentModifyType).catch(() => null);
    if (this.isClosed) return;
    if (mayAdd === null) return Toast.info('材设字典权限获取失败');
    // The params go along, so the add page is opened with the same callback as this page.
    const add = () => storage.pushNext(navigation, 'FacilityAddPage', { ...route.params });
    navigation.setOptions({
      headerRight: () =>
        mayAdd && (
          <BarItems>
            <BarItems.RightBarItem
              imageSource="icon_module_create_white"
              label="新建材设名称"
              onPress={add}
            />
          </BarItems>
        ),
    });
  };

  private choose = (entry: FacilityNameEntry) => {
    const { navigation, route } = this.props;
    route.params.callback(entry);
    storage.goBack(navigation);
  };

  render() {
    // The title is also the key of Loaded. Going from 材料类型 to 设备类型 therefore mounts a new Loaded,
    // which fetches the names of the other category instead of keeping the old ones.
    const { title } = TABS[this.state.activeTab];
    return (
      <Loaded
        key={title}
        followsWrites={false}
        fetchData={() => fetchNames(title)}
        render={names => <NamedList entries={names} getDetail={getSpecificationStr} onPress={this.choose} />}
      />
    );
  }
}
