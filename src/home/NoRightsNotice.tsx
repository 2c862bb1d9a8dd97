import { StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';

/** Stands in for the modules of a user who may open none. */
export const NoRightsNotice = () => (
  <Text style={styles.text}>
    {OfflineStateUtil.isOnLine() ? ' 未授权，请联系管理员获取！ ' : '离线模式下没有可用的功能'}
  </Text>
);

const styles = StyleSheet.create({
  text: { marginTop: 120, fontSize: 18, lineHeight: 26, textAlign: 'center', color: AppTheme.thirdTextColor },
});
