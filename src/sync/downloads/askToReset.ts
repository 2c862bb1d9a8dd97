import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { OfflineRecordsReset } from '@/services/offlineDownloads/OfflineRecordsReset';
import { countUnsent } from '@/services/offlineDownloads/offlineStores';
import { ActionModal } from '@/ui/ActionModal';

const TITLE = '清除离线数据？';
const MESSAGE = '本项目缓存的基础数据、单据和图片将从本机删除，再次离线前需要重新缓存。';

const danger = { color: AppTheme.todoColor };

const reset = async (navigation: Navigation, withUnsent: boolean) => {
  Toast.loading('清除中');
  try {
    await new OfflineRecordsReset().clear(withUnsent);
    Toast.success('已清除');
    // The page behind it needs the basic data, which are gone as well.
    storage.pop(navigation);
  } catch {
    Toast.info('清除失败，请稍后重试');
  }
};

const askAboutUnsent = (navigation: Navigation, count: number) =>
  ActionModal.alert(
    TITLE,
    `${MESSAGE}\n\n有${count}条单据尚未同步到服务器。如不保留，这些内容将永久丢失。`,
    [
      { text: '清除，但保留未同步的单据', onPress: () => reset(navigation, false) },
      { text: '全部清除', style: danger, onPress: () => reset(navigation, true) },
      { text: '取消' },
    ],
    true,
  );

/** Nothing that the server doesn't have yet goes without the user's word. */
export const askToReset = async (navigation: Navigation): Promise<void> => {
  if (!OfflineStateUtil.isOnLine()) return Toast.info('离线模式下需要这些数据，请恢复网络模式后再清除');
  const count = await countUnsent();
  if (count > 0) return askAboutUnsent(navigation, count);
  ActionModal.alertConfirm(
    TITLE,
    MESSAGE,
    {},
    { text: '清除', style: danger, onPress: () => reset(navigation, false) },
  );
};
