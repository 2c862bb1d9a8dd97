import { ConsoleUtil } from '@/core/ConsoleUtil';
import { whileSending } from '@/core/keptInputs';
import { refuseBlindTap } from '@/framework/refuseBlindTap';
import { Toast } from '@/framework/Toast';
import { isInKeptForm } from '@/offline/keptForms';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { describeFailure } from './describeFailure';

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
  /**
   * Whether the work can also be kept on the phone: then its user is offered the mode in which it arrives. To be given
   * where the form that is open doesn't tell.
   */
  worksOffline?(): boolean | Promise<boolean>;
}

const suggestMode = async (worksOffline: () => boolean | Promise<boolean>): Promise<void> => {
  const isKept = await worksOffline();
  if (isKept) NetWorkUtil.noteTry();
  const isOnline = OfflineStateUtil.isOnLine();
  // Each form can be sent in one of the modes at least.
  if (isKept || !isOnline) NetWorkUtil.suggestAgain(isOnline || !isKept);
};

/**
 * One write at a time; whoever does it ends the notice that keeps every touch from the form. Until there is an
 * answer what the form holds also waits on the disk.
 */
export const oneWrite = async (
  write: () => Promise<void>,
  { notice = '加载中...', isStep, worksOffline = isInKeptForm() ? () => true : undefined }: Manner = {},
): Promise<void> => {
  if (isBusy) return;
  if (!isStep && refuseBlindTap()) return;
  isBusy = true;
  Toast.loading(notice);
  try {
    await whileSending(write);
  } catch (error) {
    // Nobody has foreseen it, and the notice would cover the page for ever.
    ConsoleUtil.report(error);
    Toast.fail(await describeFailure('操作中断，请查看后重试', error));
  } finally {
    isBusy = false;
    for (const end of waiting.splice(0)) end();
    if (worksOffline) suggestMode(worksOffline);
  }
};
