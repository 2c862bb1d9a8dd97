/*
 * Clears the offline data of the device once the user has agreed. The way leads from the network
 * check through the count of unsent bills to one of two questions, whose answer starts the reset.
 * A successful reset leaves the page and then offers to clear idle projects too.
 */
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme, readable } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { OfflineRecordsReset } from '@/services/billDownloads/OfflineRecordsReset';
import { countUnsent } from '@/services/billDownloads/offlineStores';
import { listIdleProjects } from '@/services/billDownloads/otherProjects';
import { ToCleanDialog } from '@/ui/offlineMode/ToCleanDialog';
import { ActionModal } from '@/ui/overlays/ActionModal';

/** Nobody opens a finished project again just to free its space. */
const offerOthers = async () => {
  const projects = await listIdleProjects();
  if (projects.length === 0) return;
  const clearAll = async () => {
    Toast.loading('清除中');
    try {
      // One after another, so the first failure ends the loop: projects cleared before it stay
      // cleared, the others are left as they are.
      for (const project of projects) await project.clear();
      Toast.success('已清除');
    } catch {
      Toast.info('清除失败，请稍后重试');
    }
  };
  ActionModal.alertConfirm(
    '一并清除其他项目的数据？',
    projects.map(({ name }) => name).join('、'),
    {},
    { text: '清除', onPress: clearAll },
  );
};

/**
 * withUnsent is true for one answer alone, the one that clears everything; all other calls leave
 * it false.
 */
const reset = async (navigation: Navigation, withUnsent = false) => {
  Toast.loading('清除中');
  try {
    await new OfflineRecordsReset().clear(withUnsent);
    Toast.success('已清除');
    // The page needs the basic data, which are gone as well.
    storage.pop(navigation);
  } catch {
    // Returning here keeps the page open and skips the offer below.
    return Toast.info('清除失败，请稍后重试');
  }
  // Not awaited, and a failure is dropped, because the reset itself has already succeeded.
  offerOthers().catch(() => undefined);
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

/** Down there nothing can be fetched again. */
export const refuseOffline = (): boolean => {
  // True means refused, with the toast already shown, so a caller just returns.
  const isOffline = !OfflineStateUtil.isOnLine();
  if (isOffline) Toast.info('离线模式下需要这些数据，请恢复网络模式后再清除');
  return isOffline;
};

/** Nothing that the server doesn't have yet goes without the user's word. */
export const askToReset = async (navigation: Navigation): Promise<void> => {
  if (refuseOffline()) return;
  // If counting fails, the promise is rejected before any question is asked, and nothing is
  // cleared.
  const count = await countUnsent();
  if (count > 0) askAboutUnsent(navigation, count);
  else ToCleanDialog.show(() => reset(navigation));
};
