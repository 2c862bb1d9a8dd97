import {
  BILL_FIELDS,
  type BillBody,
  type BillListRow,
  type Id,
  type InspectionDetail,
  type ProgressInfo,
  type RectificationBody,
  type ReviewBody,
  STEP_FIELDS,
  type WrittenBill,
} from '@/core/billTypes';
import { hasContent, isNothing, isSameText } from '@/core/hasContent';
import { isRefusal, type RequestError } from '@/core/http';
import { isCommitted } from '@/core/isCommitted';
import { isSameId } from '@/core/isSameId';
import type { MeasurementBody, MeasurementInfo, MeasurementItemRecord } from '@/core/measurementTypes';
import type { OwnFields } from '@/core/ownFields';
import { knowsRepeatKeys, wasBefore } from '@/core/serverFacts';
import { storage } from '@/core/storage';
import {
  QC_STATE_MEASUREMENT_QUALIFIED,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REPAIR_EDIT_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
  QC_STATE_REVIEW_EDIT_SUBMIT,
  QC_STATE_REVIEW_NEW_SAVE,
  QC_STATE_REVIEW_NEW_SUBMIT,
} from '@/framework/constants';
import { mergeItems, rectificationIdOf } from '@/offline/bills/measurementMerges';
import type { OpenTry } from '@/offline/SyncRecordTable';
import { findOwnRecord, isUntouched, type ServerRecord } from '../findOwnRecord';
import type { ServiceCalls } from './BillSource';
import { readOnline } from './followOnlineWrite';
import { takeTurns } from './takeTurns';

/** Nobody knows what became of the work, and it has to be asked for again. */
export const noAnswer = (message = '网络请求失败，请检查您的网络'): RequestError =>
  Object.assign(new Error(message), { OffNetWork: true });

/** Where to look, and as whom. */
export interface Search {
  calls: ServiceCalls;
  projectId: Id;
  userId: Id;
  /** The bill that was changed; of a new one nobody knows it yet. */
  billId?: Id;
  /** Bills that are known to come from other work. */
  known: Id[];
}

/** What the server has of the work; `isCommitted` when it can no longer be changed. */
export interface SentWork extends WrittenBill {
  isCommitted: boolean;
  /** Found by its words alone, and somebody has changed it since: it must stay as it is. */
  isTouched?: boolean;
}

const MADE = 'madeOnline';
/** More than anybody makes while an answer is open. */
const MOST_MADE = 200;

/** The last bills of one kind that open forms have made on the server, also before the app was started anew. */
export const madeOnline = (type: string): Id[] => storage.getItem(MADE)?.[type] ?? [];

export const noteMadeOnline = (type: string, id: Id): void =>
  storage.setPart(MADE, type, [...madeOnline(type), id].slice(-MOST_MADE));

const IDS: Record<string, string | undefined> = {
  elementName: 'elementId',
  qualityCheckpointName: 'qualityCheckpointId',
};

/** Beside its id a server may have a name of its own, such as a path; without one the user has written it himself. */
export const ownFieldsOf = (bill: object): OwnFields =>
  BILL_FIELDS.filter(field => {
    const id = typeof field === 'string' && IDS[field];
    return !id || isNothing((bill as Record<string, unknown>)[id], id);
  });

/** The parts of a measurement's body lie side by side in its record. `known`: the items of a bill that it goes on with. */
const toContent = (body: BillBody, known?: MeasurementItemRecord[] | null): object => {
  const { baseInfo, stateInfo, records, ...rest }: MeasurementBody = body;
  if (!baseInfo && !stateInfo && !records) return body;
  const { inspectionId: _bill, rectificationId: _step, records: inside, ...result } = stateInfo ?? {};
  const { inspectionId: _ofReview, ...place } = baseInfo ?? {};
  const items = mergeItems(baseInfo?.items ?? known, records ?? inside);
  // Without any, what was measured stays as it is.
  return { ...rest, ...place, ...result, ...(items.length > 0 && { items }) };
};

/**
 * Makes bills on a server that doesn't know repeat keys. Only their words tell them apart there, so two with the same
 * ones are never on their way at once.
 */
export const makeInTurn = <Result>(
  type: string,
  body: BillBody,
  make: () => Promise<Result>,
): Promise<Result> => {
  if (knowsRepeatKeys()) return make();
  const { description, buildingName, floorName, elementName } = toContent(body) as Record<string, unknown>;
  return takeTurns([type, description, buildingName, floorName, elementName].join('\n'), make);
};

/** Whether a bill of the server, read by itself, says what was sent. */
export const saysAll = (info: MeasurementInfo | null | undefined, body: BillBody): boolean => {
  const sent = toContent(body, info?.items);
  return !!info && hasContent(info, sent, ownFieldsOf(sent), true);
};

/**
 * Of two tries of the same form. Both ways round: a field that one of them has left out may stand in the other. Here no
 * server has touched the text, so that a line end more is a change.
 */
export const isSameContent = (one: BillBody, other: BillBody, own: OwnFields = BILL_FIELDS): boolean => {
  const [first, second] = [one, other].map(body => toContent(body)) as BillBody[];
  return (
    isSameText(first.description ?? '', second.description ?? '', 'description') &&
    hasContent(first, second, own, true) &&
    hasContent(second, first, own, true)
  );
};

/** Whether a row of the server's list says what was sent, as far as lists tell. */
export const saysSent = (row: BillListRow, { since, body }: OpenTry): boolean => {
  const sent = toContent(body);
  return !(row.updateTime && wasBefore(row.updateTime, since)) && hasContent(row, sent, ownFieldsOf(sent));
};

const PAGE_SIZE = 50;
/** Longer lists are not searched: whoever has written that much since will find the bill himself. */
const MOST_PAGES = 10;
const findBill = async (
  { calls, projectId, userId, known }: Search,
  openTry: OpenTry,
): Promise<SentWork | undefined> => {
  const { since, body, inspectionType } = openTry;
  const sent = toContent(body);
  const own = ownFieldsOf(sent);
  const firstTry = { userId, since, known };
  for (let page = 0; page < MOST_PAGES; page += 1) {
    const { data } = await calls.getAll(projectId, page, PAGE_SIZE, { sources: ['MINE'] });
    const content = data.content ?? [];
    for (const { id, code } of content.filter(row => saysSent(row, openTry))) {
      // Lists may leave out what tells two bills apart, such as their photos.
      const info = (await readOnline(calls, { projectId, id, type: inspectionType }))?.inspectionInfo;
      const isOwn = info && findOwnRecord([info as ServerRecord], sent, own, firstTry);
      // What goes beyond the sent words, or a draft that was written on, is other work.
      if (!isOwn || !saysAll(info, body) || !hasContent(sent, info, own, true)) continue;
      const isTouched = !isUntouched(info as ServerRecord);
      if (isCommitted(info) || !isTouched) return { id, code, isCommitted: isCommitted(info), isTouched };
    }
    // The newest change comes first.
    const oldest = content.at(-1)?.updateTime;
    if (data.last || content.length === 0 || (oldest && wasBefore(oldest, since))) return undefined;
  }
  return undefined;
};

const readNamed = async (
  { calls, projectId }: Search,
  { id, code }: WrittenBill,
  type: string,
): Promise<SentWork | undefined> => {
  const info = (await readOnline(calls, { projectId, id, type }))?.inspectionInfo;
  return info ? { id, code, isCommitted: isCommitted(info) } : undefined;
};

/** Whether two tries of a step say the same; which step they answer can have changed in between. */
export const isSameStep = (one: BillBody, other: BillBody): boolean =>
  isSameContent(one, other, [...STEP_FIELDS, 'lastRectificationDate']);

/** The step that the sent one answers: whatever comes before it is older. */
const answeredBy = (body: BillBody & Partial<RectificationBody & ReviewBody>) =>
  body.flawId ?? body.rectificationId ?? rectificationIdOf(body);

const findStep = (
  steps: ProgressInfo[],
  { since, body }: OpenTry,
  { userId }: Search,
): SentWork | undefined => {
  const answered = steps.findIndex(({ id }) => isSameId(id, answeredBy(body)));
  const later = steps.slice(answered + 1) as unknown as ServerRecord[];
  const found = findOwnRecord(later, toContent(body), STEP_FIELDS, { userId, since });
  return found && { id: found.id, isCommitted: true };
};

/**
 * Whether the server has all words of a change, when an earlier try has done the work in other ones: `answer` names
 * the bill or the step. Null when it goes on from a draft.
 */
export const hasWords = async (
  { calls, projectId, billId }: Pick<Search, 'calls' | 'projectId' | 'billId'>,
  answer: WrittenBill,
  body: BillBody,
  type?: string,
): Promise<boolean | null> => {
  const detail = await readOnline(calls, { projectId, id: billId ?? answer.id, type });
  const { inspectionInfo = null, progressInfos } = detail ?? {};
  const step = progressInfos?.find(({ id }) => isSameId(id, answer.id));
  if (step) return hasContent(step, toContent(body), STEP_FIELDS, true);
  const isBill = isSameId(inspectionInfo?.id, answer.id);
  return isBill && isCommitted(inspectionInfo) ? saysAll(inspectionInfo, body) : null;
};

type Find = (search: Search & { billId: Id }, openTry: OpenTry) => Promise<SentWork | undefined>;

const inDetail =
  (find: (detail: InspectionDetail, openTry: OpenTry, search: Search) => SentWork | undefined): Find =>
  async (search, openTry) => {
    const { data } = await search.calls.getDetail(search.projectId, search.billId);
    return data ? find(data, openTry, search) : undefined;
  };

const findInSteps = inDetail(({ progressInfos }, openTry, search) =>
  findStep(progressInfos ?? [], openTry, search),
);

/** Whatever can be sent twice without harm has no entry. */
const FINDS: Record<string, Find | undefined> = {
  [QC_STATE_Q_EDIT_SUBMIT]: inDetail(({ inspectionInfo }, { body }) =>
    isCommitted(inspectionInfo) && saysAll(inspectionInfo, body)
      ? { id: inspectionInfo?.id as Id, isCommitted: true }
      : undefined,
  ),
  [QC_STATE_REPAIR_NEW_SUBMIT]: findInSteps,
  [QC_STATE_REPAIR_EDIT_SUBMIT]: findInSteps,
  [QC_STATE_REVIEW_NEW_SUBMIT]: findInSteps,
  [QC_STATE_REVIEW_EDIT_SUBMIT]: findInSteps,
  [QC_STATE_REVIEW_NEW_SAVE]: async ({ calls, projectId, billId }) => {
    const { data } = await calls.getReviewInfo(projectId, billId);
    return data?.id ? { id: data.id, isCommitted: false } : undefined;
  },
  [QC_STATE_MEASUREMENT_QUALIFIED]: inDetail(({ inspectionInfo }) =>
    inspectionInfo?.isManualSet ? { id: inspectionInfo.id as Id, isCommitted: true } : undefined,
  ),
};

export const isNewBill = (qcState?: string): boolean =>
  qcState === QC_STATE_Q_NEW_SAVE || qcState === QC_STATE_Q_NEW_SUBMIT;

/** Looks at what the server has. What it refuses is the question, and not the work. */
export const look = async <Found>(find: () => Promise<Found>): Promise<Found | undefined> => {
  try {
    return await find();
  } catch (error) {
    // Not everybody who may write may also look; and of a deleted record there is nothing.
    if ([403, 404].includes((error as RequestError).response?.status ?? 0)) return undefined;
    throw isRefusal(error) ? noAnswer() : error;
  }
};

/** What the server has of work whose answer got lost, if anything; nobody but the server knows. */
export const findSent = (search: Search, openTry: OpenTry): Promise<SentWork | undefined> =>
  look(async () => {
    const { qcState } = openTry;
    if (openTry.bill) return readNamed(search, openTry.bill, openTry.inspectionType);
    if (isNewBill(qcState)) return findBill(search, openTry);
    const { billId } = search;
    return billId === undefined ? undefined : FINDS[qcState]?.({ ...search, billId }, openTry);
  });
