import type { Action, Dispatch } from 'redux';
import { upLoadFiles } from '@/api/attachment';
import type { BillBody, BillFile, Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { updateData } from '@/core/updateData';
import { AppMessageDispatcher } from '@/framework/AppMessageDispatcher';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { describeFailure } from '../describeFailure';
import type { CreateKind } from './CreateKind';
import { getCreateInfo, patchCreateInfo, type RootState, resetCreation } from './createState';
import type { Draft } from './Draft';
import { parseMarker } from './fieldParts';
import { AlreadySubmitted, EDITS, type Purpose, sendNewBill } from './sendNewBill';

type Thunk = (dispatch: Dispatch, getState: () => RootState) => Promise<void>;

let isBusy = false;

/** While a bill is on its way its form must neither send it again nor be left. */
export const isWriting = (): boolean => isBusy;

const one =
  (write: Thunk): Thunk =>
  async (dispatch, getState) => {
    if (isBusy) return;
    isBusy = true;
    Toast.loading('加载中...');
    try {
      await write(dispatch, getState);
    } finally {
      isBusy = false;
    }
  };

/** An id given by this device means that the server does not have the bill yet. */
const isNew = (id: Id | undefined) => !id || String(id).startsWith('_');

/** What other phones can do something with; paths and addresses are good only on this one. */
const SERVER_FIELDS = [
  'digest',
  'extension',
  'index',
  'lastModified',
  'length',
  'name',
  'objectId',
  'uploadTime',
];

const toServerFile = (file: BillFile): BillFile =>
  Object.fromEntries(Object.entries(file).filter(([field]) => SERVER_FIELDS.includes(field)));

/** Without a network the photos stay with the bill until it is sent. */
const uploadPhotos = async ({ files = [] }: Draft): Promise<BillFile[] | null> => {
  if (!OfflineStateUtil.isOnLine()) return files;
  try {
    return await upLoadFiles(files);
  } catch {
    Toast.info('上传图片失败', 1);
    return null;
  }
};

const send =
  (kind: CreateKind, purpose: Purpose, bill: BillBody) =>
  async (dispatch: Dispatch, getState: () => RootState) => {
    const { id, inspectionType = '', files = [] } = bill;
    const body = { ...bill, files: OfflineStateUtil.isOnLine() ? files.map(toServerFile) : files };
    const answer =
      !id || isNew(id)
        ? await sendNewBill(kind, purpose, body)(dispatch, getState)
        : await kind.bills[EDITS[purpose]](storage.loadProject(), id, inspectionType, body);
    storage.setLastSegment({ id: bill.segmentId as Id, name: bill.segmentName as string });
    dispatch(updateData());
    return answer;
  };

/** Closes both steps, unless the user was taken elsewhere meanwhile, say by a message that he opened. */
const leave = (kind: CreateKind, navigation: Navigation, dispatch: Dispatch<Action>) => {
  if (!navigation.isFocused()) return;
  storage.pop(navigation, 2);
  dispatch(resetCreation(kind));
};

const tell = (kind: CreateKind, text: string) => {
  Toast.hide();
  AppMessageDispatcher.dispatch(text, kind.name);
};

export const submit = (kind: CreateKind, navigation: Navigation, bill: Draft): Thunk =>
  one(async (dispatch, getState) => {
    const files = await uploadPhotos(bill);
    if (!files) return;
    const close = (text: string) => {
      deviceEvents.emit(`${kind.name}_refreshElements`);
      tell(kind, text);
      leave(kind, navigation, dispatch);
    };
    try {
      const { data } = await send(kind, 'submit', { ...bill, files })(dispatch, getState);
      if (!isNew(bill.id) || data?.id) return close('提交成功');
      deviceEvents.emit(`${kind.name}_refreshElements`);
      Toast.hide();
    } catch (error) {
      if (error instanceof AlreadySubmitted) return close(ALREADY_SUBMITTED);
      tell(kind, await describeFailure('提交失败', error));
    }
  });
