import * as api from '@/api/inspectionForms';
import type { Id } from '@/core/billTypes';
import { hasContent } from '@/core/hasContent';
import type { Answer } from '@/core/http';
import {
  type CurrentProcedure,
  type InspectionForm,
  type InspectionFormBody,
  PLACE_FIELDS,
  type ProcedureRecord,
  type ProcedureTemplate,
  type WrittenForm,
} from '@/core/inspectionFormTypes';
import { isLocalId } from '@/core/isLocalId';
import { isSameId } from '@/core/isSameId';
import { InspectionFormCache } from '@/offline/inspectionForms/InspectionFormCache';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { SYNC_FAILED, SYNC_WAITING, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { platform } from '@/platform/platform';
import { takeTurns } from './bills/takeTurns';
import { toFailure } from './replay/describeRefusal';
import { deleteForm } from './replay/FormReplay';
import { OfflineSyncManager } from './replay/OfflineSyncManager';

type Written = Promise<Answer<WrittenForm>>;

const openStore = () => new InspectionFormOfflineStore();

const ask = async <Data>(
  online: () => Promise<Answer<Data>>,
  offline: (store: InspectionFormOfflineStore) => Promise<Data>,
): Promise<Answer<Data>> => (OfflineStateUtil.isOnLine() ? online() : { data: await offline(openStore()) });

/** What has not reached the server. */
const findOpen = async (): Promise<SyncTaskRecord[]> =>
  platform.os === 'web' ? [] : openStore().getOpenEntries();

/** Whether the last words of a form are here. A refused check may have been done by somebody else. */
const isHere = ({ id, state }: SyncTaskRecord): boolean => state === SYNC_WAITING || isLocalId(id);

/** What was made here may have arrived without an answer. */
const isSamePlace = (one: InspectionForm, other: InspectionForm): boolean =>
  isSameId(one.id, other.id) || hasContent(other, one, PLACE_FIELDS);

/**
 * In either mode a form that only this device knows is read and changed here, and sent later. `hasChecks`: so is any
 * other while a check of it waits here, or that would be recorded twice.
 */
const askForForm = async <Data>(
  id: Id,
  online: (id: Id) => Promise<Answer<Data>>,
  offline: (store: InspectionFormOfflineStore) => Promise<Data>,
  hasChecks = true,
): Promise<Answer<Data>> => {
  const serverId = isLocalId(id) ? await openStore().findServerId(id) : id;
  const waits = async () => (await findOpen()).some(entry => isSameId(entry.id, serverId) && isHere(entry));
  const isOnServer = serverId && !(hasChecks && (await waits()));
  return isOnServer ? ask(() => online(serverId), offline) : { data: await offline(openStore()) };
};

/** What is changed here in network mode is sent at once, and stays here as long as nobody answers. */
const changeForm = async <Data>(
  id: Id,
  online: (id: Id) => Promise<Answer<Data>>,
  offline: (store: InspectionFormOfflineStore) => Promise<Data>,
  hasChecks = false,
): Promise<Answer<Data>> => {
  const answer = await askForForm(id, online, offline, hasChecks);
  const known = isLocalId(id) ? ((await openStore().findServerId(id)) ?? id) : id;
  if (!OfflineStateUtil.isOnLine() || !(isLocalId(known) || hasChecks)) return answer;
  const entry = (await findOpen()).find(open => isSameId(open.id, known));
  if (!entry || !isHere(entry)) return answer;
  const outcome = await new OfflineSyncManager().sync(entry);
  if (outcome === 'sent') return answer;
  if (outcome === 'unanswered') return { data: { ...answer.data, isUnsent: true } as Data };
  throw toFailure(await openStore().getEntry(entry.id));
};

/**
 * Fetches a form for offline work: once more after the server has taken a change of it, which the sync list then says,
 * or when its user begins a check.
 */
export const rereadInspectionForm = async (projectId: Id, id: Id, isChanged = true): Promise<void> => {
  if (platform.os === 'web') return;
  const store = openStore();
  // In turns, or the answer that was asked first could come last.
  await takeTurns(`inspectionForm:${id}`, async () => {
    const answer = await api.getInspectionFormDetail(projectId, id, { slient: true });
    if (answer.data) await store.saveDownloaded(answer.data, isChanged);
  });
};

const thenReread = (projectId: Id, id: Id, answer: Answer<WrittenForm>): Answer<WrittenForm> => {
  // The change stands; a copy that could not be renewed now is renewed by the next download.
  rereadInspectionForm(projectId, id).catch(() => undefined);
  return answer;
};

export const getInspectionForms = (projectId: Id, segmentId: Id): Promise<Answer<InspectionForm[] | null>> =>
  ask(
    () => api.getInspectionForms(projectId, segmentId),
    store => store.getInspectionForms(segmentId),
  );

/** As lists show them: what waits here stands there as this device has it. */
export const listInspectionForms = async (
  projectId: Id,
  segmentId: Id,
): Promise<Answer<InspectionForm[] | null>> => {
  const open = OfflineStateUtil.isOnLine() ? await findOpen() : [];
  if (open.length === 0) return getInspectionForms(projectId, segmentId);
  // Before the server is asked: what arrives meanwhile may be missing in its answer.
  const kept = await openStore().getInspectionForms(segmentId);
  const here = kept.filter(form => open.some(entry => isSameId(entry.id, form.id) && isHere(entry)));
  const answer = await getInspectionForms(projectId, segmentId);
  const listed = answer?.data ?? [];
  const rows = listed.flatMap(form => {
    const own = here.find(one => isSamePlace(one, form));
    const entry = open.find(({ id }) => isSameId(id, form.id));
    if (own || !entry) return own ?? form;
    // What waits of it and is not here is its deletion.
    return entry.state === SYNC_FAILED ? { ...form, isRefused: true } : [];
  });
  const made = here.filter(one => !listed.some(form => isSamePlace(one, form)));
  return answer && { ...answer, data: [...rows, ...made] };
};

export const getInspectionFormProcedureItems = (projectId: Id): Promise<Answer<ProcedureTemplate[] | null>> =>
  ask(
    () => api.getInspectionFormProcedureItems(projectId),
    () => new InspectionFormCache().getInspectionFormProcedureItems(projectId),
  );

/** Null for a form that is not on this device, when only the device can be asked. */
export const getInspectionFormDetail = (projectId: Id, id: Id): Promise<Answer<InspectionForm | null>> =>
  askForForm(
    id,
    async serverId => {
      const answer = await api.getInspectionFormDetail(projectId, serverId);
      const isRefused = (await findOpen()).some(
        entry => entry.state === SYNC_FAILED && isSameId(entry.id, serverId),
      );
      return isRefused && answer?.data ? { ...answer, data: { ...answer.data, isRefused } } : answer;
    },
    store => store.getInspectionFormDetail(id),
  );

/** Whether this device has what it takes to go on with a form, or to make one, without the server. */
export const isKeptForOffline = async (projectId: Id, id?: Id): Promise<boolean> => {
  const procedures = await new InspectionFormCache()
    .getInspectionFormProcedureItems(projectId)
    .catch(() => null);
  if (!procedures?.length) return false;
  return id === undefined || !!(await openStore().getInspectionFormDetail(id));
};

/** The signal may go while somebody checks: by then his phone has the form, and the procedures that it follows. */
const keepForCheck = async (projectId: Id, id: Id): Promise<void> => {
  if (platform.os === 'web') return;
  const cache = new InspectionFormCache();
  await rereadInspectionForm(projectId, id, false);
  if ((await cache.getInspectionFormProcedureItems(projectId))?.length) return;
  const { data } = await api.getInspectionFormProcedureItems(projectId, { slient: true });
  await cache.saveInspectionFormProcedureItems(projectId, data);
};

export const getInspectionFormCurrentProcedure = (projectId: Id, id: Id): Promise<Answer<CurrentProcedure>> =>
  askForForm(
    id,
    async serverId => {
      const answer = await api.getInspectionFormCurrentProcedure(projectId, serverId);
      keepForCheck(projectId, serverId).catch(() => undefined);
      return answer;
    },
    store => store.getInspectionFormCurrentProcedure(id),
  );

/** `isRepeated`: it was sent before, and nobody has answered. Offline work then goes on with that try. */
export const addInspectionForm = (
  projectId: Id,
  form: InspectionFormBody,
  repeatKey: string,
  isRepeated = false,
): Written =>
  ask(
    () => api.addInspectionForm(projectId, form, repeatKey),
    store => store.addInspectionForm(form, isRepeated ? repeatKey : undefined),
  );

export const editInspectionForm = (projectId: Id, id: Id, changes: Partial<InspectionFormBody>): Written =>
  changeForm(
    id,
    async serverId => {
      const answer = await api.editInspectionForm(projectId, serverId, changes);
      if (platform.os !== 'web') await openStore().noteChanges(serverId, changes);
      return thenReread(projectId, serverId, answer);
    },
    store => store.editInspectionForm(id, changes),
  );

export const submitInspectionFormRecords = (
  projectId: Id,
  id: Id,
  record: ProcedureRecord,
  repeatKey: string,
  isRepeated = false,
): Written =>
  changeForm(
    id,
    async serverId =>
      thenReread(
        projectId,
        serverId,
        await api.submitInspectionFormRecords(projectId, serverId, record, repeatKey),
      ),
    store => store.submitInspectionFormRecords(id, record, isRepeated ? repeatKey : undefined),
    true,
  );

/** With the form go the checks of it that were not sent: the user has been asked. */
const deleteEverywhere = async (projectId: Id, id: Id): Promise<Answer> => {
  const store = platform.os === 'web' ? null : openStore();
  const answer = await deleteForm(projectId, id);
  await store?.delete(id);
  return answer;
};

export const deleteInspectionForm = (projectId: Id, id: Id): Promise<Answer> =>
  changeForm<unknown>(
    id,
    serverId => deleteEverywhere(projectId, serverId),
    store => store.deleteInspectionForm(id),
  );
