/*
 * Lists the settings in groups of rows: the project, the password and the update notice, pages
 * about the app, and signing out at the end. openRow builds the rows that just lead to a page;
 * which rows appear is worked out at each render from the online state, the features and the
 * platform. The values shown live in storage and not in the component's state.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { askToSignOut } from '@/account/askToSignOut';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';
import { KLVListRow } from '@/ui/rows/KLVListRow';

interface Props {
  navigation: Navigation;
}

/** The account, the app itself, and the ways to other projects and out. */
export class SettingPage extends Component<Props> {
  static navigationOptions = { title: '设置' };

  /**
   * Callers put a condition in front with &&; where it is false, React draws nothing in the row's
   * place.
   */
  private openRow(title: string, page: RouteName) {
    return (
      <KLVListRow.Item
        title={title}
        bottomSeparator="full"
        onPress={() => storage.pushNext(this.props.navigation, page)}
      />
    );
  }

  /**
   * An arrow function, because the switch gets it without its object and it needs this.
   */
  private setAutoDownload = (value: boolean) => {
    storage.setAutoDownload(value);
    // The switch takes its value from storage during render, and no state changes here. Without a
    // forced render it would keep getting the old value.
    this.forceUpdate();
  };

  /**
   * Until the user has chosen, the update switch stands at on: the ?? true replaces a missing
   * value but keeps a stored false. Offline on a system other than Android the second group has no
   * rows.
   */
  render() {
    const { navigation } = this.props;
    const project = storage.isEnterprisePortal() ? '' : storage.loadCurrentProjectName();
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <KLVListRow>
          <KLVListRow.Item
            title="切换项目"
            detail={project}
            detailStyle={styles.detail}
            detailLines={2}
            onPress={() => storage.gotoSwitchProject(navigation)}
          />
        </KLVListRow>
        <KLVListRow>
          {OfflineStateUtil.isOnLine() && this.openRow('修改密码', 'ChangePasswordPage')}
          {features.hasUpdateModule() && platform.os === 'android' && (
            <KLVListRow.SwitchItem
              title="有新版本时提醒"
              switchValue={storage.loadAutoDownload() ?? true}
              onValueChange={this.setAutoDownload}
            />
          )}
        </KLVListRow>
        <KLVListRow>
          {this.openRow('模型工具栏', 'ViewerMenuPage')}
          {features.hasFeedbackModule() && this.openRow('意见反馈', 'FeedbackPage')}
          {this.openRow('关于', 'AboutPage')}
        </KLVListRow>
        <StatusActionButton
          text="退出登录"
          color={AppTheme.todoColor}
          style={styles.button}
          onClick={askToSignOut}
        />
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 32 },
  detail: { color: AppTheme.thirdTextColor },
  button: {
    height: AppTheme.rowHeight,
    marginTop: 24,
    marginHorizontal: AppTheme.pageMargin,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
});
