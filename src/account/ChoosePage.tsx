import { Component } from 'react';
import { FlatList, StyleSheet, Text } from 'react-native';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { TenantEntry } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { hardwareBack } from '@/platform/hardwareBack';
import { loadAuthoritys } from '@/services/rights';
import { getTenantEntries, registerForPush, saveEnterpriseChoice } from '@/services/tenantProjectApi';
import { BarItems } from '@/ui/bars/BarItems';
import { LoadingView } from '@/ui/states/LoadingView';
import { NoDataView } from '@/ui/states/NoDataView';
import { ChoiceCard } from './ChoiceCard';

interface Props {
  navigation: Navigation;
  /** `root` is set while nothing has been chosen yet, so that there is nothing to go back to. */
  route: { params?: { root?: boolean } };
}

interface State {
  picked: TenantEntry | null;
}

const goHome = (navigation: Navigation) => {
  const home = storage.isEnterprisePortal() ? 'EnterpriseHomePage' : 'HomePage';
  storage.gotoHomePage(navigation, { activeIndex: storage.currentTab }, home);
};

/** The tenants of the account. One with an enterprise portal opens it; any other goes on to its projects. */
export class ChoosePage extends Component<Props, State> {
  static navigationOptions = ({ navigation, route }: Props) => ({
    title: '选择租户',
    gestureEnabled: false,
    headerLeft: () =>
      !route.params?.root && <BarItems navigation={navigation} needBack={() => goHome(navigation)} />,
  });

  state: State = { picked: null };
  private entries = getTenantEntries();
  private isGone = false;
  private stopBackButton: (() => void) | null = null;

  componentDidMount() {
    const { navigation } = this.props;
    if (!storage.getRootNavigation()) storage.setRootNavigation(navigation);
    if (!storage.loadUserInfo().accountInfo) return storage.gotoLogin(navigation);
    this.stopBackButton = hardwareBack.onBack(this.onBackButton);
    if (this.isOnlyChoice()) this.pick(this.entries[0]);
  }

  componentWillUnmount() {
    this.isGone = true;
    this.stopBackButton?.();
    if (this.state.picked) Toast.hide();
  }

  /** At the first sign-in there is nothing to ask a user with one tenant. */
  private isOnlyChoice() {
    if (storage.loadLastTenant() !== '0') return false;
    return this.entries.length === 1 || (this.entries.length > 1 && features.fourceSingleTenant());
  }

  private onBackButton = () => {
    const { navigation, route } = this.props;
    if (route.params?.root || !navigation.isFocused()) return false;
    goHome(navigation);
    return true;
  };

  private pick = async (entry: TenantEntry) => {
    this.setState({ picked: entry });
    Toast.loading();
    const isLoaded = await loadAuthoritys(storage.enterprise, entry.value.tenantId);
    if (this.isGone) return;
    this.setState({ picked: null });
    if (!isLoaded) return Toast.info('获取权限失败', 1.5);
    Toast.hide();
    this.goOn(entry);
  };

  private goOn(entry: TenantEntry) {
    const { navigation } = this.props;
    if (Object.keys(storage.getAppMenus(storage.enterprise)).length > 0) {
      saveEnterpriseChoice(entry);
      registerForPush();
      return storage.gotoHomePage(navigation, {}, 'EnterpriseHomePage');
    }
    const { tenantId, id } = entry.value;
    // A tenant picked by mistake can be left again, but one without an alternative cannot.
    if (this.isOnlyChoice()) navigation.replace('ProjectsPage', { tenantId, id });
    else navigation.push('ProjectsPage', { tenantId, id });
  }

  private renderItem = ({ item }: { item: TenantEntry }) => (
    <ChoiceCard
      name={item.value.tenantName}
      icon="icon_choose_tenant_item"
      isSelected={
        this.state.picked ? item === this.state.picked : storage.isCurrentTenant(item.value.tenantId)
      }
      onPress={() => this.pick(item)}
    />
  );

  render() {
    if (!storage.loadUserInfo().accountInfo?.userTenants) return <NoDataView text="未能获取到租户信息！" />;
    if (this.entries.length === 1 && this.state.picked) return <LoadingView />;
    return (
      <FlatList
        style={styles.list}
        contentContainerStyle={styles.content}
        data={this.entries}
        extraData={this.state}
        keyExtractor={({ key }) => key}
        renderItem={this.renderItem}
        ListEmptyComponent={<Text style={styles.empty}>还没有数据哦！</Text>}
      />
    );
  }
}

const styles = StyleSheet.create({
  list: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 24 },
  empty: { marginTop: 120, fontSize: 20, color: AppTheme.thirdTextColor, textAlign: 'center' },
});
