import * as api from '@/api/inspectionForms';
import type { Id } from '@/core/billTypes';
import { hasContent } from '@/core/hasContent';
import { isRefusal, type RequestError, type RequestOptions } from '@/core/http';
import {
  type InspectionForm,
  type InspectionFormBatch,
  PLACE_FIELDS,
  type WrittenForm,
} from '@/core/inspectionFormTypes';
import { isLocalId } from '@/core/isLocalId';
import { isSameId } from '@/core/isSameId';
import { followServerId } from '@/core/keptInputs';
import { DELETED_SEGMENT, type SentBatch } from '@/offline/inspectionForms/FormValue';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import { SYNC_DONE, SyncRecordTable, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { look } from '../bills/findSent';
import { takeTurns } from '../bills/takeTurns';
import { isInspectionFormCheckCreate } from '../rights';
import { describeRefusal, isUndecided, LocalFailure } from './describeRefusal';
import { hasBatch } from './hasBatch';

/** When the first answer got lost, the server has nothing more to delete. */
export const deleteForm: typeof api.deleteInspectionForm = async (...args) => {
  try {
    return await api.deleteInspectionForm(...args);
  } catch (error) {
    if ((error as RequestError).response?.status !== 404) throw error;
    return { data: null };
  }
};

/** Brings inspection forms to the server, as the user and in the project that were current when it was made. */
export class FormReplay {
  private readonly store = new InspectionFormOfflineStore();
  private readonly entries = new SyncRecordTable();
  private readonly mayChangeForms = isInspectionFormCheckCreate();

  constructor(
    private readonly projectId: Id,
    /** As for bills. */
    private readonly options: RequestOptions,
  ) {}

  /** As for bills. */
  send = async (record: SyncTaskRecord): Promise<boolean> => {
    const { id } = record;
    let left: Id | null = null;
    const isTaken = await takeTurns(`inspectionForm:${id}`, async () => {
      for (let entry = await this.findWaiting(id); entry; entry = await this.findWaiting(id)) {
        try {
          const known = await this.sendEntry(entry);
          if (isSameId(known, id)) continue;
          left = known;
          return true;
        } catch (error) {
          if (isUndecided(error)) throw error;
          const { errMsg } = await describeRefusal(error);
          // No page shows a form that only this device has, but it can be tried again.
          await this.store.markRefused({ ...entry, showSubmit: true }, errMsg, isRefusal(error));
          return false;
        }
      }
      return true;
    });
    if (left !== null) return this.send({ ...record, id: left });
    if (isTaken && record.segmentId !== DELETED_SEGMENT) await this.read(id).catch(() => undefined);
    return isTaken;
  };

  private async findWaiting(id: Id): Promise<SyncTaskRecord | null> {
    const entry = await this.entries.getRecord({ id, type: 'inspectionForm' });
    return entry?.state === SYNC_DONE ? null : entry;
  }

  private async sendEntry(entry: SyncTaskRecord): Promise<Id> {
    const isDeletion = entry.segmentId === DELETED_SEGMENT;
    if (isDeletion && !isLocalId(entry.id)) {
      const { id, revision } = entry;
      await deleteForm(this.projectId, id, `inspectionForm:${id}:${revision}`, this.options);
      await this.store.markSent(entry);
      return entry.id;
    }
    const answer = isDeletion ? await this.findDeleted(entry.id) : await this.sendBatch(entry.id);
    // With its new id the form goes on waiting for what was done to it since.
    if (answer?.id) {
      await this.store.markSent({ ...entry, segmentId: undefined }, answer);
      followServerId(entry.id, answer.id);
    } else await this.store.delete(entry.id);
    return answer?.id ?? entry.id;
  }

  /** Without the right to change forms the user has only made checks. */
  private async post({ batch, repeatKey, hasServerName }: SentBatch): Promise<WrittenForm> {
    const { data } = await ((this.mayChangeForms && !hasServerName) || !batch.id
      ? api.submitInspectionFormsBatch(this.projectId, batch, repeatKey, this.options)
      : api.submitInspectionFormsRecordsBatch(this.projectId, batch, batch.id, repeatKey, this.options));
    if (!data?.id) throw new Error('The server has not named the form');
    return data;
  }

  /** A colleague may have made a form for the same place meanwhile: then what was checked here belongs into his. */
  private async postOrJoin(sending: SentBatch): Promise<WrittenForm> {
    const { batch } = sending;
    try {
      return await this.post(sending);
    } catch (error) {
      const [other] = batch.id || !isRefusal(error) ? [] : await this.listPlace(batch);
      // What waits here of his form itself would be lost.
      if (!other || !(await this.send({ id: other.id, type: 'inspectionForm' }))) throw error;
      if (batch.records.length === 0) return { id: other.id };
      return this.post({ ...sending, batch: { ...batch, id: other.id }, hasServerName: true });
    }
  }

  private async sendBatch(id: Id): Promise<WrittenForm> {
    const waiting = await this.store.startSending(id);
    if (!waiting) throw new LocalFailure('本机已没有该表单的修改内容');
    const { sending, isTried } = waiting;
    const found = isTried && (await this.findSent(id, sending));
    if (found) return found;
    if (!sending.isAnswered) return this.postOrJoin(sending);
    await this.store.dropBatch(id);
    return this.sendBatch(id);
  }

  /** A form that was deleted here while nobody knew whether the server has it. */
  private async findDeleted(id: Id): Promise<WrittenForm | undefined> {
    const waiting = await this.store.startSending(id);
    // Otherwise the server has said that it has nothing of it.
    if (!waiting?.isTried) return undefined;
    const { sending } = waiting;
    const found = await this.findSent(id, sending, true);
    if (found || sending.isAnswered) return found;
    try {
      return await this.post(sending);
    } catch (error) {
      if (isUndecided(error)) throw error;
      return undefined;
    }
  }

  private async listPlace(batch: InspectionFormBatch): Promise<InspectionForm[]> {
    const options = { ...this.options, slient: true };
    const { data } = await api.getInspectionForms(this.projectId, batch.segmentId, options);
    return (data ?? []).filter(form => hasContent(form, batch, PLACE_FIELDS));
  }

  /** What the server has made of a batch whose answer got lost. `isWhole`: the form has nothing else in it. */
  private findSent(id: Id, { batch }: SentBatch, isWhole = false): Promise<WrittenForm | undefined> {
    const options = { ...this.options, slient: true };
    return look(async () => {
      const listed = batch.id ? [{ id: batch.id }] : await this.listPlace(batch);
      const known = await this.store.getInspectionFormDetail(id);
      for (const { id: formId } of listed) {
        const { data } = await api.getInspectionFormDetail(this.projectId, formId, options);
        if (data && hasBatch(data, batch, known, isWhole))
          return { id: formId, inspectionFormIsClosed: data.state === 'done' };
      }
      return undefined;
    });
  }

  private async read(id: Id): Promise<void> {
    const options = { ...this.options, slient: true };
    const { data } = await api.getInspectionFormDetail(this.projectId, id, options);
    if (data) await this.store.saveDownloaded(data, true);
  }
}
