import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { FileTask } from '@/services/transfer/FileTask';
import { ToOfflineOverLay, ToOnlineOverLay } from './offlineMode/modeOverLays';
import { ActionModal } from './overlays/ActionModal';

/** Hands the lower floors the views with which they talk to the user. */
export const connectKit = (): void => {
  NetWorkUtil.useOverlays({ toOffline: ToOfflineOverLay, toOnline: ToOnlineOverLay });
  OfflineStateUtil.useAlert((title, message, text) => ActionModal.alertTip(title, message, { text }));
  FileTask.useQuestion((title, message, buttons) => ActionModal.alert(title, message, buttons, true));
};
