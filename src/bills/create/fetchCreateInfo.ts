import type { Dispatch } from 'redux';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { Answer } from '@/core/http';
import { storage } from '@/core/storage';
import type { Segment } from '@/core/types';
import { AppMessageDispatcher } from '@/framework/AppMessageDispatcher';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { requireCached } from '@/services/basicData/NotCached';
import { noteComeBack } from '@/services/bills/openCreates';
import { getModelElementProperty } from '@/services/models/modelService';
import { getPmbasicBuildings } from '@/services/projectBasics';
import { getMaximumSegments } from '@/services/segments';
import type { CreateKind, FormList } from './CreateKind';
import {
  failed,
  getCreateInfo,
  getKeptLists,
  keepLists,
  LOADED,
  type PageState,
  patchCreateInfo,
  patchUIState,
  type RootState,
  resetCreation,
  setDeptsAndUsers,
  setNotificationUsers,
} from './createState';
import type { BillTypeChoice, CreateParams, Draft } from './Draft';
import { fetchSubmitInfo } from './fetchSubmitInfo';
import { parseMarker } from './fieldParts';
import { loadAll } from './loadAll';
import { toMember, toMemberKey } from './members';
import { noteInput } from './overNewest';
import { findSegmentOf } from './places';
import { isPlaced, moveToPlace, startSelection } from './selection';

export const dataOf = <Item>(answer: Answer<Item[]> | null | undefined): Item[] => {
  // Another form has asked for the same since, and got the answer.
  if (answer === undefined) throw new Error('已由另一张表单获取');
  return requireCached(answer).data ?? [];
};

export const BUILDINGS: FormList = {
  failure: '获取单体信息失败',
  load: async projectId => ({ buildings: dataOf(await getPmbasicBuildings(projectId)) }),
};

export const SEGMENTS: FormList = {
  failure: '获取标段信息失败',
  load: async projectId => ({ segments: dataOf(await getMaximumSegments(projectId)) }),
};

const detailOf = ({ bills }: CreateKind, { item }: CreateParams): FormList[] => {
  const row = item?.value;
  if (!row) return [];
  const load = async (projectId: string | number) => {
    const detail = await bills.getDetail(projectId, row.id, row.inspectionType);
    const info = detail?.inspectionInfo;
    if (!info) throw new Error('单据未缓存');
    bills.keepCopy(detail);
    return { inspectionDetail: { ...info, ...parseMarker(info) } as Draft };
  };
  return [{ failure: '获取检查单详情失败', load }];
};

const elementOf = ({ relevantModel }: CreateParams): FormList[] => {
  const { strovaFileId, elementId } = relevantModel ?? {};
  if (!strovaFileId || !elementId) return [];
  const load = async () => {
    const versionId = storage.getModelLatestVersionId() ?? '';
    const { data } = await getModelElementProperty(versionId, strovaFileId, elementId);
    return { elementName: data.data?.name };
  };
  return [{ failure: '获取构件信息失败', load }];
};

/** The segment that holds the building, or else the one in which the user last wrote a bill. */
const guessSegment = ({ segmentId, buildingId, segments = [] }: Draft): Draft => {
  if (segmentId) return {};
  const segment: Partial<Segment> | undefined = buildingId ? findSegmentOf(buildingId, segments) : undefined;
  if (segment) return { segmentId: segment.id, segmentName: segment.name };
  return { segmentId: storage.getLastSegment()?.id };
};

const buildDraft = (
  kind: CreateKind,
  params: CreateParams,
  loaded: Draft,
  typesBefore: BillTypeChoice[],
  keptInput?: Draft,
): Draft => {
  const allowed = kind.getSupportInspectionTypes();
  // While the rights are loaded anew there are none for a moment.
  const inspectionTypes = allowed.length > 0 ? allowed : typesBefore;
  const draft = {
    inspectionTypes,
    inspectionType: inspectionTypes[0]?.code,
    ...loaded,
    ...kind.assembleIncomingData(params),
    ...loaded.inspectionDetail,
  };
  const fresh = { ...draft, ...guessSegment(draft) };
  const start = kind.assembleCreateData(startSelection(kind, fresh));
  if (!keptInput) return { ...fresh, start };
  noteComeBack(keptInput.repeatKey);
  // What the user has changed is told from the bill with which he began: others may have gone on with it since.
  const { inspectionDetail = loaded.inspectionDetail } = keptInput;
  if (inspectionDetail) noteInput(inspectionDetail, keptInput);
  // Without the fresh fields: what the user has taken out of the bill must not come back.
  const restored = { ...keptInput, ...loaded, inspectionDetail, start };
  return isPlaced(params) ? { ...restored, ...moveToPlace(kind, params, restored) } : restored;
};

const listKey = () =>
  JSON.stringify([storage.getUserId(), storage.loadProject(), OfflineStateUtil.isOnLine()]);

/** The form is open with the lists that were known; this brings what has changed since. */
const renewLists =
  (kind: CreateKind) =>
  async (dispatch: Dispatch): Promise<void> => {
    const key = listKey();
    const { data } = await loadAll(kind.lists, storage.loadProject());
    if (!data || key !== listKey()) return;
    dispatch(keepLists(kind, { key, lists: data }));
    dispatch(patchCreateInfo(kind, data));
  };

/** People whom the bill already names show before any unit is loaded. */
const seedNotificationUsers = (kind: CreateKind, { notificationUsers }: Draft, dispatch: Dispatch) => {
  if (!notificationUsers?.length) return;
  const keys = notificationUsers.map(toMemberKey);
  const users = Object.fromEntries(notificationUsers.map(user => [toMemberKey(user), toMember(user)]));
  dispatch(setDeptsAndUsers(kind, { deptList: null, depts: null, users }));
  dispatch(setNotificationUsers(kind, keys));
};

/** Begins a creation, or the editing of a bill, and loads what the first step needs. */
export const fetchCreateInfo =
  (kind: CreateKind, params: CreateParams = {}, keptInput?: Draft) =>
  async (dispatch: Dispatch, getState: () => RootState): Promise<void> => {
    const createPage: PageState = { loading: true, error: false };
    dispatch(resetCreation(kind));
    dispatch(patchUIState(kind, { createPage }));
    // The user may have left, and even begun another bill, before the answers are here.
    const isWanted = () => getCreateInfo(kind, getState()).UIState.createPage === createPage;
    const key = listKey();
    const kept = getKeptLists(kind, getState());
    const known = kept.key === key ? kept.lists : undefined;
    const types = kind.getSupportInspectionTypes();
    try {
      const missing = [...(known ? [] : kind.lists), ...detailOf(kind, params), ...elementOf(params)];
      const { data, failure } = await loadAll(missing, storage.loadProject());
      if (!isWanted()) return;
      if (!data) {
        AppMessageDispatcher.dispatch(failure, kind.name);
        dispatch(patchUIState(kind, { createPage: failed(failure) }));
        return;
      }
      const draft = buildDraft(kind, params, { ...known, ...data }, types, keptInput);
      dispatch(patchCreateInfo(kind, draft, { createPage: LOADED }));
      seedNotificationUsers(kind, draft, dispatch);
      const { inspectionDetail: _bill, elementName: _element, ...lists } = data;
      if (known) renewLists(kind)(dispatch);
      else dispatch(keepLists(kind, { key, lists }));
      // While the user fills in the first step.
      fetchSubmitInfo(kind, true)(dispatch, getState);
    } catch (error) {
      ConsoleUtil.reportFault(error);
      if (isWanted()) dispatch(patchUIState(kind, { createPage: failed() }));
    }
  };
