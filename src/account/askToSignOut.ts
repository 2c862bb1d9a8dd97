/*
 * Asks before signing out, and offers to upload first when work on this device has not reached the
 * server. Both questions can end in `leave`; only the one about unsent work can lead to
 * `sendFirst`.
 */
import { findServer } from '@/core/http';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { clearCookies } from '@/platform/cookies';
import { MessageTask } from '@/services/messages';
import { listUnsentWork } from '@/services/replay/listUnsentWork';
import { FileTask } from '@/services/transfer/FileTask';
import { ActionModal } from '@/ui/overlays/ActionModal';

const leave = () => {
  FileTask.clearInstance();
  MessageTask.clearInstance();
  clearCookies();
  // The storage is signed out before the login page opens, since that page reads it while
  // mounting.
  storage.logout();
  storage.gotoLogin();
};

/** The home page sends what waits, and says what was refused. */
const sendFirst = async () => {
  Toast.loading();
  const met = await findServer(true);
  Toast.hide();
  if (met === 'nobody') return Toast.info('网络不畅，请稍后重试', 2);
  if (met === 'gateway') return Toast.info('服务器暂时无法访问，请稍后重试', 2);
  if (OfflineStateUtil.toOnLine()) storage.gotoHomePage();
};

export const askToSignOut = async (): Promise<void> => {
  // A failed listing counts as no work, so it cannot block signing out. Entries with 2 waiting and
  // 1 refused, and with 1 refused, make 4.
  const work = await listUnsentWork().catch(() => []);
  const count = work.reduce((total, { waiting, refused }) => total + waiting + refused, 0);
  if (count > 0)
    return ActionModal.alertConfirm(
      `还有 ${count} 张单据未上传`,
      '它们保留在本机，您在本机再次登录后可继续上传。',
      { text: '仍要退出', onPress: leave },
      { text: '先上传', style: { color: AppTheme.labelTextActionColor }, onPress: sendFirst },
    );
  ActionModal.alertConfirm(
    '是否退出登录？',
    '未提交的单据保留在本机，下次登录后可继续处理。',
    {},
    { text: '退出登录', onPress: leave },
  );
};
