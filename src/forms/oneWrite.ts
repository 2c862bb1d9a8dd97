import { isServerSilent } from '@/core/http';
import { keepWhileSending } from '@/core/keptInputs';
import { Toast } from '@/framework/Toast';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { isBlindTap } from '@/platform/tapEcho';

let isBusy = false;
const waiting: (() => void)[] = [];

/** While a bill is on its way its form must neither send it again nor be left. */
export const isWriting = (): boolean => isBusy;

/** Ends with the write that is on its way, or at once. */
export const untilWritten = (): Promise<void> =>
  new Promise(end => {
    if (isBusy) waiting.push(end);
    else end();
  });

/**
 * One write at a time; whoever does it ends the notice that keeps every touch from the form. Until there is an
 * answer what the form holds also waits on the disk. `isStep`: the user taps the same button several times in a row,
 * to move something step by step.
 */
export const oneWrite = async (
  write: () => Promise<void>,
  notice = '加载中...',
  isStep = false,
): Promise<void> => {
  if (isBusy) return;
  // It may have been meant: whoever was quick must not take his work for sent.
  if (isBlindTap() && !isStep) return Toast.hint('页面刚有变化，请确认后再点一次');
  isBusy = true;
  Toast.loading(notice);
  keepWhileSending();
  try {
    await write();
  } finally {
    isBusy = false;
    for (const end of waiting.splice(0)) end();
    isServerSilent().then(isSilent => isSilent && NetWorkUtil.suggestOffline());
  }
};
