/*
 * Lists the tenants of the account and, once one is picked, loads its rights and moves on to the
 * home page or the projects. Picking starts from a tap or from `pickAlone`, which runs on mount
 * and after a reload; both end in `pick` and then `goOn`. Requests can outlive the page, so
 * `isGone` is checked after each await before state or navigation is touched. `goOn` relies on the
 * rights that `pick` has just loaded.
 */
import { Component } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { TenantEntry } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { hardwareBack } from '@/platform/hardwareBack';
import { fetchAccount } from '@/services/fetchAccount';
import { isScopeOf, loadAuthoritys } from '@/services/rights';
import { getTenantEntries, registerForPush, saveEnterpriseChoice } from '@/services/tenantProjectApi';
import { BarItems } from '@/ui/bars/BarItems';
import { LoadingView } from '@/ui/states/LoadingView';
import { NoDataView } from '@/ui/states/NoDataView';
import { ChoiceCard } from './ChoiceCard';
import { SignOutLink } from './SignOutLink';

interface Props {
  navigation: Navigation;
  /** `root` is set while nothing has been chosen yet, so that there is nothing to go back to. */
  route: { params?: { root?: boolean } };
}

interface State {
  entries: TenantEntry[];
  /**
   * The entry whose rights are being loaded, null at other times. While set, it takes the
   * highlight from the current tenant.
   */
  picked: TenantEntry | null;
}

const goHome = (navigation: Navigation) =>
  storage.gotoHomePage(navigation, { activeIndex: storage.currentTab, isBack: true });

/** The tenants of the account. One with an enterprise portal opens it; any other goes on to its projects. */
export class ChoosePage extends Component<Props, State> {
  static navigationOptions = ({ navigation, route }: Props) => ({
    title: '选择租户',
    gestureEnabled: false,
    // With `root` set this yields false, and the header shows no way back. `onBackButton` applies
    // the same rule to the phone's button.
    headerLeft: () =>
      !route.params?.root && <BarItems navigation={navigation} needBack={() => goHome(navigation)} />,
  });

  state: State = { entries: getTenantEntries(), picked: null };
  private isGone = false;
  private isReloading = false;
  private stopBackButton: (() => void) | null = null;

  /**
   * Without account data the page goes to the login and stops there: no back handler is registered
   * and nothing is picked. That is why unmounting calls `stopBackButton` with `?.`.
   */
  componentDidMount() {
    const { navigation } = this.props;
    if (!storage.getRootNavigation()) storage.setRootNavigation(navigation);
    if (!storage.loadUserInfo().accountInfo) return storage.gotoLogin(navigation);
    this.stopBackButton = hardwareBack.onBack(this.onBackButton);
    this.pickAlone();
  }

  componentWillUnmount() {
    this.isGone = true;
    this.stopBackButton?.();
    // Hides the message only while this page has a request running, so that a message shown by
    // somebody else is left alone.
    if (this.state.picked || this.isReloading) Toast.hide();
  }

  /** At the first sign-in there is nothing to ask a user with one tenant. */
  private isOnlyChoice() {
    const { entries } = this.state;
    // Any remembered tenant other than '0' means that the user is asked. Otherwise a single entry
    // is enough, and with the feature on a list of three counts as well, its first entry being
    // taken. An empty list gives false, so `pickAlone` finds an entry at index 0.
    if (storage.loadLastTenant() !== '0') return false;
    return entries.length === 1 || (entries.length > 1 && features.fourceSingleTenant());
  }

  private pickAlone = () => {
    if (this.isOnlyChoice()) this.pick(this.state.entries[0]);
  };

  /** Somebody may have let the user into a tenant since he signed in. */
  private reload = async () => {
    this.isReloading = true;
    Toast.loading();
    // A failed request becomes null, so that the code below handles it as an ordinary case and
    // `isReloading` is reset either way.
    const info = await fetchAccount().catch(() => null);
    this.isReloading = false;
    if (this.isGone) return;
    if (!info) return Toast.info('加载失败', 1.5);
    Toast.hide();
    storage.saveUserInfo(info);
    // `pickAlone` runs as the callback because it reads `this.state`, which holds the new entries
    // only after the update.
    this.setState({ entries: getTenantEntries() }, this.pickAlone);
  };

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
    // Cleared before the remaining checks, so that a failure or a lost focus also returns the
    // highlight to the current tenant.
    this.setState({ picked: null });
    // He reads a message by now, which the next page would cover or close.
    if (!this.props.navigation.isFocused()) return Toast.hide();
    if (!isLoaded) return Toast.info('获取权限失败', 1.5);
    Toast.hide();
    this.goOn(entry);
  };

  /**
   * Menus alone are not enough to open the portal: the loaded rights must also belong to the
   * tenant just picked. If either test fails, the way leads to the projects.
   */
  private goOn(entry: TenantEntry) {
    const { navigation } = this.props;
    const hasMenus = Object.keys(storage.getAppMenus(storage.enterprise)).length > 0;
    // Offline they are those of the portal in which somebody was last.
    if (hasMenus && isScopeOf(entry.value.tenantId, storage.enterprise)) {
      saveEnterpriseChoice(entry.value);
      registerForPush();
      return storage.gotoHomePage(navigation);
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

  private renderList() {
    const { entries } = this.state;
    // Tells a missing tenant list from an empty one. The first is reported as a failed fetch, the
    // second as a user without tenants; both texts come with a way to reload.
    const isUnknown = !storage.loadUserInfo().accountInfo?.userTenants;
    if (isUnknown || entries.length === 0) {
      const text = isUnknown ? '未能获取到租户信息！' : '还没有数据哦！\n请联系管理员为您分配租户';
      return <NoDataView text={text} onRefresh={this.reload} />;
    }
    // `extraData` is needed because `picked` can change while `entries` stays the same array, and
    // the list would then not redraw its rows.
    return (
      <FlatList
        style={styles.list}
        contentContainerStyle={styles.content}
        data={entries}
        extraData={this.state}
        keyExtractor={({ key }) => key}
        renderItem={this.renderItem}
      />
    );
  }

  render() {
    const { entries, picked } = this.state;
    // A sole tenant being loaded shows no list. If loading fails, `picked` is null again and the
    // card appears, so the user can tap it for another try.
    if (entries.length === 1 && picked) return <LoadingView />;
    return (
      <View style={styles.page}>
        {this.renderList()}
        {this.props.route.params?.root && <SignOutLink />}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  list: { flex: 1 },
  content: { paddingBottom: 24 },
});
