import * as api from '@/api/inspectionForms';
import type { Id } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import type {
  CurrentProcedure,
  InspectionForm,
  InspectionFormBody,
  ProcedureRecord,
  ProcedureTemplate,
  WrittenForm,
} from '@/core/inspectionFormTypes';
import { isLocalId } from '@/core/isLocalId';
import { InspectionFormCache } from '@/offline/inspectionForms/InspectionFormCache';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { SyncRecordTable } from '@/offline/SyncRecordTable';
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

/** In either mode a form that only this device knows is read and changed here, and sent later. */
const askForForm = async <Data>(
  id: Id,
  online: (id: Id) => Promise<Answer<Data>>,
  offline: (store: InspectionFormOfflineStore) => Promise<Data>,
): Promise<Answer<Data>> => {
  const serverId = isLocalId(id) ? await openStore().findServerId(id) : id;
  return serverId ? ask(() => online(serverId), offline) : { data: await offline(openStore()) };
};

/** What is changed here in network mode is sent at once, and stays here as long as nobody answers. */
const changeForm = async <Data>(
  id: Id,
  online: (id: Id) => Promise<Answer<Data>>,
  offline: (store: InspectionFormOfflineStore) => Promise<Data>,
): Promise<Answer<Data>> => {
  const answer = await askForForm(id, online, offline);
  const isHere = OfflineStateUtil.isOnLine() && isLocalId(id) && platform.os !== 'web';
  const entry = isHere && (await new SyncRecordTable().getRecord({ id, type: 'inspectionForm' }));
  if (!entry || (await new OfflineSyncManager().sync(entry)) !== 'refused') return answer;
  throw toFailure(await new SyncRecordTable().getRecord(entry));
};

/** Fetches a form once more after the server has taken a change of it, so that it is up to date offline. */
export const rereadInspectionForm = async (projectId: Id, id: Id): Promise<void> => {
  if (platform.os === 'web') return;
  const store = openStore();
  // In turns, or the answer that was asked first could come last.
  await takeTurns(`inspectionForm:${id}`, async () => {
    const answer = await api.getInspectionFormDetail(projectId, id, { slient: true });
    if (answer.data) await store.saveDownloaded(answer.data, true);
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

export const getInspectionFormProcedureItems = (projectId: Id): Promise<Answer<ProcedureTemplate[] | null>> =>
  ask(
    () => api.getInspectionFormProcedureItems(projectId),
    () => new InspectionFormCache().getInspectionFormProcedureItems(projectId),
  );

/** Null for a form that is not on this device, when only the device can be asked. */
export const getInspectionFormDetail = (projectId: Id, id: Id): Promise<Answer<InspectionForm | null>> =>
  askForForm(
    id,
    serverId => api.getInspectionFormDetail(projectId, serverId),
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

export const getInspectionFormCurrentProcedure = (projectId: Id, id: Id): Promise<Answer<CurrentProcedure>> =>
  askForForm(
    id,
    serverId => api.getInspectionFormCurrentProcedure(projectId, serverId),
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
