import { checkVersion } from '@/account/checkVersion';
import { privacyConsent } from '@/account/privacyConsent';
import { features } from '@/core/features';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { overlay } from '@/framework/overlay';
import { DbSchema } from '@/offline/DbSchema';
import { DirManager } from '@/offline/DirManager';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { hardwareBack } from '@/platform/hardwareBack';
import { orientation } from '@/platform/orientation';
import { resumeDownloads } from '@/services/billDownloads/downloads';
import { updateLatestVersion } from '@/services/documents/updateLatestVersion';
import { MessageTask } from '@/services/messages';
import { FileTask } from '@/services/transfer/FileTask';
import { openPushMessage } from './messages/messageRouter';
import { PrivacyPolicyDialog } from './PrivacyPolicyDialog';

/** Not every phone lets an app close itself, so the login page, which asks for the consent, comes up first. */
const leave = () => {
  storage.gotoLogin();
  hardwareBack.exitApp();
};

/** What every home page looks after when it opens. */
export const startPortal = (): void => {
  orientation.lockToPortrait?.();
  checkVersion('auto');
  NetWorkUtil.showOverlay();
  if (OfflineStateUtil.isOnLine() && features.isShowPrivate())
    privacyConsent.followPolicy(() => privacyConsent.isMissing() && PrivacyPolicyDialog.show(leave));
};

/** Goes on with the transfers of this project, beside those of others. */
const startTransfers = () => {
  MessageTask.clearInstance();
  if (!OfflineStateUtil.isOnLine()) return FileTask.clearInstance();
  // Each task keeps its own failure and shows it in the list of transfers.
  FileTask.runTaskAll()
    .catch(() => undefined)
    .then(FileTask.resumeOthers);
  resumeDownloads().catch(() => undefined);
};

/** Opens the message that led to this project, if one did. */
export const openPendingMessage = (navigation: Navigation): void => {
  const pending = storage.pushNotification;
  storage.pushNotification = null;
  if (!pending) return;
  overlay.hideAll();
  openPushMessage(navigation, pending.data);
};

/** The work of a project that has just been opened; none of it keeps the user waiting. */
export const startProject = (): void => {
  DbSchema.init();
  new DirManager().makeDirs();
  startPortal();
  startTransfers();
  if (OfflineStateUtil.isOnLine()) updateLatestVersion();
};
