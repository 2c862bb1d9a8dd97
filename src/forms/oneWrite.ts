import { keepWhileSending } from '@/core/keptInputs';
import { Toast } from '@/framework/Toast';

let isBusy = false;

/** While a bill is on its way its form must neither send it again nor be left. */
export const isWriting = (): boolean => isBusy;

/**
 * One write at a time; whoever does it ends the notice that keeps every touch from the form. Until there is an
 * answer what the form holds also waits on the disk.
 */
export const oneWrite = async (write: () => Promise<void>, notice = '加载中...'): Promise<void> => {
  if (isBusy) return;
  isBusy = true;
  Toast.loading(notice);
  keepWhileSending();
  try {
    await write();
  } finally {
    isBusy = false;
  }
};
