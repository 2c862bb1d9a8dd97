/*
 * Builds the user's page out of the home frame: a settings button in the head, a picture with the
 * account name, and one row that leads to offline management. The numbers at the end of that row
 * come from UnsentWorkView, which passes its work through the render callback to UnsentNumbers.
 * Both ways out go through storage.pushNext with the navigation that came in as a prop, and the
 * page holds no state of its own.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { UnsentNumbers, UnsentWorkView } from '@/ui/states/UnsentWorkView';
import { HeadButton } from './HeadButton';
import { HomeFrame } from './HomeFrame';

/** The user, his settings and what he keeps for work without a network. */
export const MyPage = ({ navigation }: { navigation: Navigation }) => {
  // The name is read from storage during render, so a changed name shows once something renders
  // the page again. Without account info the text stays empty.
  const head = (
    <View style={styles.head}>
      <Icon name="icon_mine_default_header" size={90} />
      <Text numberOfLines={2} style={styles.name}>
        {storage.loadUserInfo().accountInfo?.name}
      </Text>
    </View>
  );
  return (
    <HomeFrame
      left={
        <HeadButton
          icon="icon_my_setting_white"
          label="设置"
          onPress={() => storage.pushNext(navigation, 'SettingPage')}
        />
      }
      head={head}
    >
      <KLVListRow style={styles.list}>
        <KLVListRow.Item
          title={
            <View style={styles.entry}>
              <Icon name="icon_my_offline_manage" />
              <Text style={styles.entryText}>离线管理</Text>
            </View>
          }
          detail={
            <View style={styles.numbers}>
              <UnsentWorkView render={work => <UnsentNumbers work={work} />} />
            </View>
          }
          onPress={() => storage.pushNext(navigation, 'OfflineManagePage', { menuId: 'l004' })}
        />
      </KLVListRow>
    </HomeFrame>
  );
};

const styles = StyleSheet.create({
  head: { alignItems: 'center' },
  name: {
    marginTop: 6,
    fontSize: 22,
    lineHeight: 30,
    fontWeight: '600',
    textAlign: 'center',
    color: '#FFFFFF',
  },
  list: { marginTop: 20 },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  entryText: { fontSize: 16, color: AppTheme.textColor },
  numbers: { flex: 1, alignItems: 'flex-end' },
});
