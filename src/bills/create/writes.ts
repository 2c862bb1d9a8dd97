/*
 * Submits, saves or deletes the bill of a form, each time through oneWrite. Submitting and saving
 * share a path: the input goes into the state, the photos are uploaded, and send builds the body
 * and passes it to create or edit, depending on the id. The state links one try to the next, with
 * repeatKey for a creation that is still open and inspectionDetail for the stored bill against
 * which an edit is compared. The two differ in what follows: a submit leaves the form, while a
 * save normally makes the saved bill the new base.
 */
import type { Dispatch } from 'redux';
import type { PickedFile } from '@/api/attachment';
import type { BillBody, Id, WrittenBill } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import { isLocalId } from '@/core/isLocalId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import { leaveForm } from '@/forms/LeaveGuard';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { oneWrite } from '@/forms/oneWrite';
import { AppMessageDispatcher } from '@/framework/AppMessageDispatcher';
import { QC_STATE_STAGED } from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { isSentBefore, SENT_BEFORE } from '@/services/bills/openCreates';
import { sendPhotos, toFile } from '@/services/photos';
import { isKeptHere, OLD_CONTENT } from '@/services/replay/describeRefusal';
import { deleteBill } from '../deleteBill';
import { describeSuccess } from '../describeSuccess';
import { billKinds } from '../kinds';
import type { CreateKind } from './CreateKind';
import { getCreateInfo, patchCreateInfo, type RootState } from './createState';
import type { Draft } from './Draft';
import { parseMarker } from './fieldParts';
import { hasComeBack, overNewest } from './overNewest';

type Thunk<Result = void> = (dispatch: Dispatch, getState: () => RootState) => Promise<Result>;

const CREATES = { save: 'createSaveInspection', submit: 'createSubmitInspection' } as const;
const EDITS = { save: 'editSaveInspection', submit: 'editSubmitInspection' } as const;
type Purpose = keyof typeof CREATES;

/**
 * The write is passed as a function, so it does not start before oneWrite calls it.
 */
const one =
  (write: Thunk): Thunk =>
  (dispatch, getState) =>
    oneWrite(() => write(dispatch, getState));

/** An id given by this device means that the server does not have the bill yet. */
const isNew = (id: Id | undefined) => !id || isLocalId(id);

/** Without a network the photos stay with the bill until it is sent. */
const uploadPhotos = async (bill: Draft): Promise<PickedFile[] | null> => {
  // The result is null only when sending failed and the user has been told, at which point callers
  // stop. A bill without photos gives an empty list, which is truthy and lets them go on.
  const files = bill.files ?? [];
  if (!OfflineStateUtil.isOnLine()) return files;
  try {
    return await sendPhotos(files);
  } catch (error) {
    Toast.info((error as Error).message, 2);
    return null;
  }
};

/** The choices stay with the creation, which an expired sign-in interrupts here more than anywhere. */
const remember = (kind: CreateKind, bill: Draft) => patchCreateInfo(kind, { ...bill, ...parseMarker(bill) });

/** One bill, however often its answer gets lost: the form keeps its key until the server has it. */
const create =
  (kind: CreateKind, purpose: Purpose, projectId: Id, bill: BillBody): Thunk<Answer<WrittenBill>> =>
  async (dispatch, getState) => {
    // A key left by an earlier try is used again; only without one is a new key made.
    const { repeatKey = newRepeatKey() } = getCreateInfo(kind, getState()).inspectionInfo;
    const keepKey = (key?: string) => dispatch(patchCreateInfo(kind, { repeatKey: key }));
    keepKey(repeatKey);
    const { inspectionType = '' } = bill;
    try {
      const answer = await kind.bills[CREATES[purpose]](projectId, inspectionType, bill, repeatKey);
      // Called without a key, keepKey clears it. An answer without an id leaves it in place, so
      // the next try repeats this creation instead of starting a second one.
      if (answer.data?.id) keepKey();
      return answer;
    } catch (error) {
      // This key has already done its work, so the next try gets a new one. After other errors the
      // key stays, because the bill may or may not have arrived.
      if (isSentBefore(error)) keepKey();
      throw error;
    }
  };

const edit =
  (kind: CreateKind, purpose: Purpose, projectId: Id, bill: BillBody): Thunk<Answer<WrittenBill>> =>
  async (dispatch, getState) => {
    const { id = '', inspectionType = '' } = bill;
    const { inspectionDetail } = getCreateInfo(kind, getState()).inspectionInfo;
    // Without a stored bill there is no base to compare with, and without a network no newest
    // version to fetch; the form's body then goes out as it is.
    const mayDiffer = inspectionDetail && OfflineStateUtil.isOnLine();
    const body = mayDiffer ? await overNewest(kind, projectId, inspectionDetail, bill) : bill;
    const answer = await kind.bills[EDITS[purpose]](projectId, id, inspectionType, body);
    // The bill had arrived before its form came back: what its user has written then is the next one.
    if (answer.data?.hasOldContent && inspectionDetail && hasComeBack(inspectionDetail)) {
      // With the id cleared, isNew holds and the next try goes through create. The throw sends the
      // caller to its failure branch, so this try is not reported as done.
      dispatch(patchCreateInfo(kind, { id: undefined, code: undefined, inspectionDetail: undefined }));
      throw new Error(SENT_BEFORE);
    }
    return answer;
  };

const send =
  (kind: CreateKind, purpose: Purpose, projectId: Id, bill: Draft): Thunk<Answer<WrittenBill>> =>
  async (dispatch, getState) => {
    const { id } = bill;
    const files = bill.files ?? [];
    const { inspectionDetail } = getCreateInfo(kind, getState()).inspectionInfo;
    const isOnline = OfflineStateUtil.isOnLine();
    // The stored bill in the shape of a body: fields from toBody replace those of the same name.
    const begin = inspectionDetail && { ...inspectionDetail, ...kind.toBody(inspectionDetail) };
    const body: BillBody = {
      ...bill,
      files: isOnline ? files.map(toFile) : files,
      // A bill that was made here is written here first, online too.
      ...((!isOnline || isLocalId(id)) && { begin }),
    };
    // A bill with a local id goes through create although it has an id, since isNew looks at who
    // gave the id.
    const write = isNew(id) ? create : edit;
    const answer = await write(kind, purpose, projectId, body)(dispatch, getState);
    // Not reached when the write throws, so a failed try leaves the remembered segment alone.
    storage.setLastSegment({ id: bill.segmentId as Id, name: bill.segmentName as string });
    dispatch(updateData());
    return answer;
  };

/** Both steps are done. */
const leave = (navigation: Navigation) => leaveForm(navigation, 2);

const tell = ({ name }: CreateKind, text: string) => AppMessageDispatcher.dispatch(text, name);

export const submit = (kind: CreateKind, navigation: Navigation, bill: Draft): Thunk =>
  one(async (dispatch, getState) => {
    const projectId = storage.loadProject();
    // Comes before the upload, so the input is already in the state if the photos fail and the
    // function returns early.
    dispatch(remember(kind, bill));
    const files = await uploadPhotos(bill);
    if (!files) return;
    try {
      const { data } = await send(kind, 'submit', projectId, { ...bill, files })(dispatch, getState);
      deviceEvents.emit(billKinds[kind.name].refreshEvent);
      // A new bill without an id in its answer counts as failed although nothing was thrown, and
      // the form stays open. An edit needs no id back.
      if (isNew(bill.id) && !data?.id) return tell(kind, '提交失败');
      tell(kind, data?.hasOldContent ? OLD_CONTENT : describeSuccess('提交成功'));
      leave(navigation);
    } catch (error) {
      tell(kind, await describeFailure('提交失败', error));
      // If the bill is kept on this device, there is nothing left to do in the form, so it closes
      // in spite of the failure.
      if (isKeptHere(error)) leave(navigation);
      // The bill may have been submitted elsewhere: lists must not go on showing it as it was.
      dispatch(updateData());
    }
  });

/** What was saved is from now on what changes are told from. */
const toSaved = ({ inspectionDetail }: Draft, saved: Draft): Draft => {
  // The saved fields are laid over the stored ones, and start is cleared so that
  // isInspectionInfoModified falls back to inspectionDetail. If a compared field was "a" and is
  // saved as "b", then "b" counts as unchanged and going back to "a" as a change. inspectionDetail
  // is also a new object, and overNewest keeps its records by object, so the earlier base's
  // changes are not carried along.
  const draft = { ...saved, ...parseMarker(saved) };
  return { ...draft, inspectionDetail: { ...inspectionDetail, ...draft }, start: undefined };
};

/** Keeps the bill without submitting it; the user may go on writing. */
export const save = (kind: CreateKind, navigation: Navigation, bill: Draft): Thunk =>
  one(async (dispatch, getState) => {
    const projectId = storage.loadProject();
    dispatch(remember(kind, bill));
    const files = await uploadPhotos(bill);
    if (!files) return;
    try {
      const { data } = await send(kind, 'save', projectId, { ...bill, files })(dispatch, getState);
      // The server holds an already submitted bill without the latest input, so the form closes
      // instead of taking that input as saved.
      if (data?.hasOldContent) {
        tell(kind, OLD_CONTENT);
        return leave(navigation);
      }
      if (isNew(bill.id) && !data?.id) return tell(kind, '保存失败');
      // A new bill takes its id and code from the answer, with its own as a fallback; an edited
      // one keeps what it has. The check above ensures that data is there for a new bill.
      const { id = bill.id, code = bill.code } = isNew(bill.id) ? data : bill;
      // Read again after the write, because create and edit patch the state themselves.
      const { inspectionInfo } = getCreateInfo(kind, getState());
      dispatch(patchCreateInfo(kind, toSaved(inspectionInfo, { ...bill, files, id, code })));
      tell(kind, describeSuccess('保存成功'));
    } catch (error) {
      tell(kind, await describeFailure('保存失败', error));
      dispatch(updateData());
    }
  });

export const deleteInspection = (
  kind: CreateKind,
  navigation: Navigation,
  id: Id,
  inspectionType: string,
): Thunk =>
  one(async dispatch => {
    try {
      // The staged state is what deleteBill compares with the newest one when there is a network;
      // it throws if the bill has moved on.
      await deleteBill(kind.bills, { id, inspectionType, qcState: QC_STATE_STAGED });
      dispatch(updateData());
      leave(navigation);
      Toast.info('删除成功', 1);
    } catch (error) {
      Toast.info(await describeFailure('删除失败', error), 1);
      dispatch(updateData());
    }
  });
