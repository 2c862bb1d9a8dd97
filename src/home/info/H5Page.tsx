/*
 * Shows one web address, taken from storage or else from the route, and lets the menu replace it.
 * Presets and typed addresses both go through load, which checks the address, stores it for pages
 * opened later and puts it in the state, from which render builds the web view. The title of the
 * loaded page becomes the title in the header.
 */
import { Component } from 'react';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { BarItems, type RightBarItem } from '@/ui/bars/BarItems';
import { showMenu } from '@/ui/bars/showMenu';
import { ActionInputModal } from '@/ui/overlays/ActionInputModal';
import { NoDataView } from '@/ui/states/NoDataView';
import { BimWebView } from '@/ui/webPage/BimWebView';
import { listPresets } from './h5Presets';

interface Props {
  navigation: Navigation;
  route: { params?: { source?: { uri?: string } } };
}

/** Addresses of other kinds run code or read files. */
const isWebAddress = (address: string) => /^https?:\/\/\S+$/i.test(address);

/** Any web page. Developers can switch it to another address, which then holds for all such pages. */
export class H5Page extends Component<Props, { address: string }> {
  static navigationOptions = { title: '无标题' };

  /**
   * Read before state, which falls back on it. A route without an address gives "", and render
   * then shows the empty view.
   */
  private ownAddress = this.props.route.params?.source?.uri ?? '';
  state = { address: storage.h5Source?.uri ?? this.ownAddress };

  componentDidMount() {
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems.RightBarItem imageSource="icon_doc_more_white" label="更多" onPress={this.openMenu} />
      ),
    });
  }

  private load = (typed: string) => {
    const address = typed.trim();
    if (!isWebAddress(address)) return Toast.info('请输入以http://或https://开头的地址', 2);
    storage.h5Source = { uri: address };
    this.setState({ address });
  };

  private askForAddress = () =>
    ActionInputModal.showConfirm('页面地址', '', {}, { onPress: this.load }, this.state.address);

  private openMenu = (button: RightBarItem) =>
    showMenu(button, [
      ...listPresets(this.load),
      { text: '-------   设置   -------' },
      { text: '设置H5页面地址', onPress: this.askForAddress },
      ...(this.ownAddress
        ? [{ text: '还原为默认环境H5地址', onPress: () => this.load(this.ownAddress) }]
        : []),
    ]);

  render() {
    const { address } = this.state;
    // Checked here as well, since the first address comes from the route or storage and hasn't
    // passed through load.
    if (!isWebAddress(address)) return <NoDataView text="没有可以打开的网页" />;
    // The key makes React build a new web view for another address instead of handing the new
    // source to the old one.
    return (
      <BimWebView
        key={address}
        source={{ uri: address }}
        title="网页"
        onTitle={title => this.props.navigation.setOptions({ title })}
      />
    );
  }
}
