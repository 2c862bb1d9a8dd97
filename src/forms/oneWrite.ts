import { isServerSilent } from '@/core/http';
import { keepWhileSending } from '@/core/keptInputs';
import { storage } from '@/core/storage';
import { refuseBlindTap } from '@/framework/refuseBlindTap';
import { Toast } from '@/framework/Toast';
import { NetWorkUtil } from '@/offline/NetWorkUtil';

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

export interface Manner {
  /** Shows until the answer is there. */
  notice?: string;
  /** The user taps the same button several times in a row, to move something step by step. */
  isStep?: boolean;
  /** Whether the form can also keep its work on the phone: then that is offered to a user who gets no answer. */
  worksOffline?(): boolean | Promise<boolean>;
}

const suggestOffline = async (worksOffline: () => boolean | Promise<boolean>): Promise<void> => {
  const form = storage.currentRouteName;
  if (!(await isServerSilent()) || !(await worksOffline())) return;
  if (form === storage.currentRouteName) NetWorkUtil.suggestOffline();
};

/**
 * One write at a time; whoever does it ends the notice that keeps every touch from the form. Until there is an
 * answer what the form holds also waits on the disk.
 */
export const oneWrite = async (
  write: () => Promise<void>,
  { notice = '加载中...', isStep, worksOffline }: Manner = {},
): Promise<void> => {
  if (isBusy) return;
  if (!isStep && refuseBlindTap()) return;
  isBusy = true;
  Toast.loading(notice);
  keepWhileSending();
  try {
    await write();
  } finally {
    isBusy = false;
    for (const end of waiting.splice(0)) end();
    if (worksOffline) suggestOffline(worksOffline);
  }
};

/** For a form that goes on without the server in offline mode. */
export const writeInAnyMode = (write: () => Promise<void>): Promise<void> =>
  oneWrite(write, { worksOffline: () => true });
