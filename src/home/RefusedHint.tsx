import { Pressable, StyleSheet, Text } from 'react-native';
import { features } from '@/core/features';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { SYNC_FAILED } from '@/offline/SyncRecordTable';
import type { UnsentWork } from '@/services/replay/listUnsentWork';
import { inUserTenant } from '@/services/tenantProjectApi';
import { Icon } from '@/ui/icons/icons';
import { UnsentWorkView } from '@/ui/states/UnsentWorkView';
import { switchProject } from './switchProject';

/** The log tells why, in its own project and with a network. */
const open = (navigation: Navigation, { projectId, projectName, tenantId }: UnsentWork) => {
  // The list lacks a project that is gone, or that its user was taken out of.
  const recent = inUserTenant(tenantId, storage.getProjectRecentList);
  const known = recent?.find(({ id }) => isSameId(id, projectId));
  if (projectName && known) return switchProject(known, tenantId);
  if (projectName) return storage.pushNext(navigation, 'ProjectsPage', { tenantId });
  const hasLog = features.hasOfflinePTrace() && OfflineStateUtil.isOnLine();
  if (hasLog) storage.pushNext(navigation, 'OfflineAsyncPage', { state: SYNC_FAILED });
  else storage.pushNext(navigation, 'OfflineManagePage', { menuId: 'l004' });
};

/** Stands on the home page as long as the server has refused something, in whichever project that was done. */
export const RefusedHint = ({ navigation }: { navigation: Navigation }) => (
  <UnsentWorkView
    render={work =>
      work
        .filter(({ refused }) => refused > 0)
        .map(one => (
          <Pressable
            key={one.projectId}
            role="button"
            style={styles.row}
            onPress={() => open(navigation, one)}
          >
            <Icon name="icon_notice" size={20} color={AppTheme.todoColor} />
            <Text style={styles.text}>
              {one.projectName}有{one.refused}张单据同步失败
            </Text>
            <Text style={styles.link}>{one.projectName ? '切换项目' : '查看'}</Text>
            <Icon name="icon_arrow_right_gray" size={14} />
          </Pressable>
        ))
    }
  />
);

const styles = StyleSheet.create({
  row: {
    minHeight: AppTheme.touchSize,
    marginTop: 14,
    marginHorizontal: AppTheme.pageMargin,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: AppTheme.cardRadius,
    borderWidth: 1,
    borderColor: tint(AppTheme.todoColor, 0.4),
    // On its tint over the page the red words could not be read in the sun.
    backgroundColor: AppTheme.cardColor,
  },
  text: { flex: 1, paddingVertical: 8, fontSize: 14, lineHeight: 20, color: AppTheme.textColor },
  link: { fontSize: 14, fontWeight: '600', color: readable(AppTheme.todoColor) },
});
