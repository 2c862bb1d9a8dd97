import { wouldLoseInput } from '@/core/keptInputs';
import { overlay } from '@/framework/overlay';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { page } from '@/platform/page';
import { FileTask } from '@/services/transfer/FileTask';
import { ToOfflineOverLay, ToOnlineOverLay } from './offlineMode/modeOverLays';
import { ActionModal } from './overlays/ActionModal';

/** An answer is heard a moment after its question has closed. */
const ASK_AGAIN_MS = 1000;

let nextLook: ReturnType<typeof setTimeout> | undefined;

/** A message or the back button can close the question about mobile data, and the files would wait without a word. */
const askAgain = () => {
  if (FileTask.isAsking() && !overlay.isOpen()) FileTask.resumeOthers();
};

const askAgainLater = () => {
  clearTimeout(nextLook);
  if (FileTask.isAsking()) nextLook = setTimeout(askAgain, ASK_AGAIN_MS);
};

/** Hands the lower floors the views with which they talk to the user. */
export const connectKit = (): void => {
  NetWorkUtil.useOverlays({ toOffline: ToOfflineOverLay, toOnline: ToOnlineOverLay });
  OfflineStateUtil.useAlert((title, message, text) => ActionModal.alertTip(title, message, { text }));
  FileTask.useQuestion((title, message, buttons) => ActionModal.alert(title, message, buttons, true));
  overlay.onChange(askAgainLater);
  page.askBeforeClosing(() => FileTask.wouldLoseFiles() || wouldLoseInput());
};
