/*
 * Looks up accounts by login name and returns the chosen one to the page that asked. The text is
 * held in `typed` until the search is started; `searched` then mounts the part that sends the
 * request. The bar's button leads to the form for a new account, which receives the same params
 * and so reports to the same `onSelected`.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { queryUserByLoginName, type UserAccount } from '@/api/admin';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import type { ProjectDetail } from '@/services/projectBasics';
import { tempProjectTenantId } from '@/services/rights';
import { SearchView } from '@/ui/search/SearchView';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { addItem } from '../bars';
import { MemberRow } from './MemberRow';

/**
 * Shared with the page for a new account, which takes over the task of calling `onSelected`.
 */
export interface AccountParams {
  projectInfo: ProjectDetail;
  onSelected(account: UserAccount): void;
}

interface Props {
  navigation: Navigation;
  route: { params: AccountParams };
}

/** Finds a colleague's account by its name, or leads to a new one. */
export class MemberSearchPage extends Component<Props, { searched: string }> {
  static navigationOptions = { title: '编辑账号' };

  state = { searched: '' };
  private typed = '';

  componentDidMount() {
    const { navigation, route } = this.props;
    const add = () => storage.pushNext(navigation, 'MemberUserAddPage', { ...route.params });
    navigation.setOptions({ headerRight: addItem('创建新账号', add) });
  }

  private onChangeText = (text: string) => {
    // Spaces at either end are cut off, so " li01 " is looked up as "li01".
    this.typed = text.trim();
    // An emptied field takes the old results away at once, without a new search.
    if (!text) this.setState({ searched: '' });
  };

  private choose = (account: UserAccount) => {
    // The caller gets the account before this page closes, so its form is already filled when it
    // comes back into view.
    this.props.route.params.onSelected(account);
    storage.goBack(this.props.navigation);
  };

  render() {
    // `searched` is also the key of `Loaded`: another name mounts a new one, which loads anew and
    // can't show the previous name's accounts. While it is empty, nothing is requested.
    const { searched } = this.state;
    return (
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.page}>
        <SearchView
          placeholder="请输入账号"
          onChangeText={this.onChangeText}
          onSearch={() => this.setState({ searched: this.typed })}
        />
        {searched !== '' && (
          <Loaded
            key={searched}
            isPart
            fetchData={async () => (await queryUserByLoginName(searched, tempProjectTenantId())).data ?? []}
            render={accounts =>
              accounts.length === 0 ? (
                <NoDataView text="系统没有此账号" />
              ) : (
                accounts.map(account => (
                  <MemberRow key={account.id} member={account} onPress={() => this.choose(account)} />
                ))
              )
            }
          />
        )}
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: AppTheme.pageColor } });
