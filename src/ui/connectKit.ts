import { overlay } from '@/framework/overlay';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { FileTask } from '@/services/transfer/FileTask';
import { ToOfflineOverLay, ToOnlineOverLay } from './offlineMode/modeOverLays';
import { ActionModal } from './overlays/ActionModal';

/** By then an answer has been heard. */
const ASK_AGAIN_MS = 1000;

/** A message or the back button can close the question about mobile data, and the files would wait without a word. */
const askAgain = () => {
  if (FileTask.isAsking() && !overlay.isOpen()) FileTask.resumeOthers();
};

/** Hands the lower floors the views with which they talk to the user. */
export const connectKit = (): void => {
  NetWorkUtil.useOverlays({ toOffline: ToOfflineOverLay, toOnline: ToOnlineOverLay });
  OfflineStateUtil.useAlert((title, message, text) => ActionModal.alertTip(title, message, { text }));
  FileTask.useQuestion((title, message, buttons) => ActionModal.alert(title, message, buttons, true));
  overlay.onChange(() => FileTask.isAsking() && setTimeout(askAgain, ASK_AGAIN_MS));
};
