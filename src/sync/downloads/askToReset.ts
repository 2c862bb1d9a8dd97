import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme, readable } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { OfflineRecordsReset } from '@/services/billDownloads/OfflineRecordsReset';
import { countUnsent } from '@/services/billDownloads/offlineStores';
import { ToCleanDialog } from '@/ui/offlineMode/ToCleanDialog';
import { ActionModal } from '@/ui/overlays/ActionModal';

const reset = async (navigation: Navigation, withUnsent = false) => {
  Toast.loading('清除中');
  try {
    await new OfflineRecordsReset().clear(withUnsent);
    Toast.success('已清除');
    // The page needs the basic data, which are gone as well.
    storage.pop(navigation);
  } catch {
    Toast.info('清除失败，请稍后重试');
  }
};

const askAboutUnsent = (navigation: Navigation, count: number) =>
  ActionModal.alert(
    '清除离线数据？',
    `有${count}条单据尚未同步到服务器，全部清除后将无法找回。`,
    [
      {
        text: '清除，保留未同步的单据',
        style: { color: AppTheme.labelTextActionColor },
        onPress: () => reset(navigation),
      },
      {
        text: '全部清除',
        style: { color: readable(AppTheme.todoColor) },
        onPress: () => reset(navigation, true),
      },
      { text: '取消', style: { color: AppTheme.thirdTextColor } },
    ],
    true,
  );

/** Nothing that the server doesn't have yet goes without the user's word. */
export const askToReset = async (navigation: Navigation): Promise<void> => {
  if (!OfflineStateUtil.isOnLine()) return Toast.info('离线模式下需要这些数据，请恢复网络模式后再清除');
  const count = await countUnsent();
  if (count > 0) askAboutUnsent(navigation, count);
  else ToCleanDialog.show(() => reset(navigation));
};
