import type { BillBody, BillWrites, Id, WrittenBill } from '@/core/billTypes';
import { type Answer, isRefusal, type RequestError } from '@/core/http';
import { isCommitted } from '@/core/isCommitted';
import { keepOnDisk } from '@/core/keptInputs';
import { knowsRepeatKeys, serverNow } from '@/core/serverFacts';
import { storage } from '@/core/storage';
import { QC_STATE_Q_NEW_SAVE, QC_STATE_Q_NEW_SUBMIT } from '@/framework/constants';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { type OpenTry, triedIn } from '@/offline/SyncRecordTable';
import { platform } from '@/platform/platform';
import type { BillSource } from './BillSource';
import {
  findSent,
  hasWords,
  isSameContent,
  isSameStep,
  madeOnline,
  makeInTurn,
  noAnswer,
  noteMadeOnline,
  type SentWork,
  saysAll,
} from './findSent';
import { readOnline } from './followOnlineWrite';

/** Forms that were given up leave theirs behind. */
const MOST_OPEN = 20;

const OPEN_TRIES = 'openTries';

/**
 * By the keys of their forms: what was sent to the server without an answer. Only the server knows its fate. It stays
 * open when the app ends, since its form comes back.
 */
const openTries = {
  get: (key: string): OpenTry | undefined => storage.getItem(OPEN_TRIES)?.[key],
  set(key: string, value: OpenTry) {
    storage.setPart(OPEN_TRIES, key, value);
    const keys = Object.keys(storage.getItem(OPEN_TRIES));
    for (const old of keys.slice(0, -MOST_OPEN)) storage.setPart(OPEN_TRIES, old);
  },
  delete: (key: string) => storage.setPart(OPEN_TRIES, key),
};

/** By the keys of forms that have come back: whether something else was written into them. */
const comeBack = new Map<string, boolean>();

/**
 * To be told when a form opens with the input that it had when its page went. Its user may have seen since that his
 * bill had arrived, and write the next one into the form: that must not be laid over the first.
 */
export const noteComeBack = (repeatKey?: string): void => void (repeatKey && comeBack.set(repeatKey, false));

export const SENT_BEFORE = '服务器已收到上次填写的单据；再次提交将新增一张';
const MAYBE_SENT = '上次填写的单据可能已提交；再次提交将新增一张';

/** The form then goes on under a new key. */
export const isSentBefore = (error: unknown): boolean =>
  [SENT_BEFORE, MAYBE_SENT].includes((error as Error).message);

const EDITS = {
  createSaveInspection: 'editSaveInspection',
  createSubmitInspection: 'editSubmitInspection',
} as const;

export type Create = keyof typeof EDITS;

const STATES: Record<Create, string> = {
  createSaveInspection: QC_STATE_Q_NEW_SAVE,
  createSubmitInspection: QC_STATE_Q_NEW_SUBMIT,
};

const toWritten = ({ id, code }: WrittenBill): WrittenBill => ({ id, code });

/** Where the server doesn't know the key under which it was sent. */
const findEarlier = async (
  { calls, openStore, syncType }: BillSource,
  projectId: Id,
  openTry: OpenTry | undefined,
  billId?: Id,
): Promise<SentWork | undefined> => {
  if (!openTry || knowsRepeatKeys()) return undefined;
  const store = platform.os === 'web' ? null : openStore();
  const known = [...((await store?.getSentIds()) ?? []), ...madeOnline(syncType)];
  const userId = store?.author.id ?? storage.loadTenant();
  return findSent({ calls, projectId, userId, billId, known }, openTry);
};

/** Sends under a key, which is open from the first try until there is an answer. */
const send = async <Result>(
  repeatKey: string,
  openTry: OpenTry,
  work: () => Promise<Result>,
): Promise<Result> => {
  openTries.set(repeatKey, openTry);
  keepOnDisk();
  try {
    const result = await work();
    openTries.delete(repeatKey);
    return result;
  } catch (error) {
    if (isRefusal(error)) openTries.delete(repeatKey);
    throw error;
  }
};

/** Brings a bill of an earlier try to what its form has now. */
const bringUpToDate = async (
  { calls }: BillSource,
  create: Create,
  { id, code }: WrittenBill,
  [projectId, type, bill]: Parameters<BillWrites[Create]>,
): Promise<WrittenBill> => {
  try {
    await calls[EDITS[create]](projectId, id, type, { ...bill, id, inspectId: id, code });
    return { id, code };
  } catch (error) {
    if (!isRefusal(error)) throw error;
    const info = (await readOnline(calls, { projectId, id, type }))?.inspectionInfo;
    if (isCommitted(info)) return { id, code, ...(!saysAll(info, bill) && { hasOldContent: true }) };
    // The form has all of it, and makes a new one when it is sent again.
    await calls.createDeleteInspection(projectId, type, id).catch(() => {
      throw noAnswer();
    });
    throw error;
  }
};

const makeBill = async (
  source: BillSource,
  create: Create,
  ...args: Parameters<BillWrites[Create]>
): Promise<Answer<WrittenBill>> => {
  const [projectId, inspectionType, body, repeatKey] = args;
  const { calls } = source;
  const qcState = STATES[create];
  const earlier = openTries.get(repeatKey);
  const found = await findEarlier(source, projectId, earlier);
  const hasSameWords = !earlier || isSameContent(earlier.body, body);
  if (comeBack.has(repeatKey) && !hasSameWords) comeBack.set(repeatKey, true);
  const isSame = !earlier || (!earlier.bill && earlier.qcState === qcState && hasSameWords);
  if (found && isSame) {
    openTries.delete(repeatKey);
    return { data: toWritten(found) };
  }
  const written = [...triedIn(earlier), body];
  const openTry = { since: earlier?.since ?? serverNow(), qcState, inspectionType, body, written };
  const withBill = (bill: WrittenBill) => ({ ...openTry, bill: toWritten(bill) });
  return send(repeatKey, found ? withBill(found) : openTry, async () => {
    const answer: Answer<WrittenBill> = found
      ? { data: found, isOutdated: true }
      : await calls[create](projectId, inspectionType, body, repeatKey);
    if (!answer.isOutdated) return answer;
    // Without an earlier try the replay has sent the first bill, and nobody knows its words any more.
    if (comeBack.get(repeatKey) || (comeBack.has(repeatKey) && !earlier)) {
      openTries.delete(repeatKey);
      throw new Error(SENT_BEFORE);
    }
    openTries.set(repeatKey, withBill(answer.data));
    return { data: await bringUpToDate(source, create, answer.data, args) };
  });
};

/** Makes a bill on the server; one bill, however often its answer gets lost and whatever is changed meanwhile. */
export const createOnline = async (
  source: BillSource,
  create: Create,
  ...args: Parameters<BillWrites[Create]>
): Promise<Answer<WrittenBill>> => {
  const make = async () => {
    const answer = await makeBill(source, create, ...args);
    if (answer.data?.id) noteMadeOnline(source.syncType, answer.data.id);
    return answer;
  };
  return makeInTurn(source.syncType, args[2], make);
};

/**
 * Should the server refuse it, `findDone` tells whether it has done the work: after a lost answer the user asks once
 * more, and where a connection breaks the system does so unasked.
 */
export const askUnlessDone = async (
  ask: () => Promise<Answer>,
  findDone: () => Promise<Answer | null>,
): Promise<Answer> => {
  try {
    return await ask();
  } catch (error) {
    const done = isRefusal(error) ? await findDone() : null;
    if (done) return done;
    throw error;
  }
};

export const submitOnline = (
  { calls }: BillSource,
  ...[projectId, id, type, bill]: Parameters<BillWrites['editSubmitInspection']>
): Promise<Answer<WrittenBill>> =>
  askUnlessDone(
    () => calls.editSubmitInspection(projectId, id, type, bill),
    async () => {
      const info = (await readOnline(calls, { projectId, id, type }))?.inspectionInfo;
      if (!isCommitted(info)) return null;
      return { data: { id, code: info?.code, ...(!saysAll(info, bill) && { hasOldContent: true }) } };
    },
  );

export const deleteOnline = (
  { calls }: BillSource,
  ...[projectId, type, id]: Parameters<BillWrites['createDeleteInspection']>
): Promise<Answer> =>
  askUnlessDone(
    () => calls.createDeleteInspection(projectId, type, id),
    () =>
      readOnline(calls, { projectId, id, type }).then(
        detail => (detail?.inspectionInfo ? null : { data: null }),
        async ({ response }: RequestError) => {
          if (response?.status !== 404) return null;
          // While a part of the server is away, its gateway knows no bill at all, and no list.
          await calls.getAll(projectId, 0, 1, {});
          return { data: null };
        },
      ),
  );

interface Step {
  projectId: Id;
  billId: Id;
  qcState: string;
  body: object;
  repeatKey: string;
}

/** Sends a rectification or a review once. Of one that is kept for later the server may have an older form. */
export const sendStepOnline = async (
  source: BillSource,
  { projectId, billId, qcState, body, repeatKey }: Step,
  create: () => Promise<Answer<WrittenBill>>,
  change: (draftId: Id) => Promise<Answer<WrittenBill>>,
): Promise<Answer<WrittenBill>> => {
  const earlier = openTries.get(repeatKey);
  const found = await findEarlier(source, projectId, earlier, billId);
  if (earlier && found?.isCommitted) {
    openTries.delete(repeatKey);
    return { data: { id: found.id, hasOldContent: !isSameStep(earlier.body, body as BillBody) } };
  }
  const since = earlier?.since ?? serverNow();
  const openTry = { since, qcState, inspectionType: '', body: body as BillBody };
  return send(repeatKey, openTry, async () => {
    if (found) return change(found.id);
    const answer = await create();
    if (!answer.isOutdated) return answer;
    const isSame = await hasWords({ calls: source.calls, projectId, billId }, answer.data, body as BillBody);
    if (isSame === null) return change(answer.data.id);
    return { data: { ...answer.data, hasOldContent: !isSame } };
  });
};

/** What was written into a form that has come back is a bill of its own, and offline nobody knows of the first. */
const checkComeBack = (repeatKey: string, body: BillBody): void => {
  const earlier = comeBack.has(repeatKey) ? openTries.get(repeatKey) : undefined;
  if (!earlier || isSameContent(earlier.body, body)) return;
  openTries.delete(repeatKey);
  throw new Error(MAYBE_SENT);
};

/** Takes on this device what was sent from the same form before, and may have reached the server. */
export const keepOpen = async <Store extends BillOfflineStore>(
  store: Store,
  repeatKey: string,
  write: (store: Store) => Promise<Answer<WrittenBill>>,
): Promise<Answer<WrittenBill>> => {
  store.earlierTry = openTries.get(repeatKey);
  const answer = await write(store);
  openTries.delete(repeatKey);
  return answer;
};

/** Makes a bill on this device. */
export const createHere = async (
  store: BillOfflineStore,
  create: Create,
  ...[projectId, type, body, repeatKey]: Parameters<BillWrites[Create]>
): Promise<Answer<WrittenBill>> => {
  checkComeBack(repeatKey, body);
  return keepOpen(store, repeatKey, () => store[create](projectId, type, body, repeatKey));
};
