import * as api from '@/api/inspectionForms';
import type { Id } from '@/core/billTypes';
import type { RequestError } from '@/core/http';
import type { WrittenForm } from '@/core/inspectionFormTypes';
import { DELETED_SEGMENT } from '@/offline/inspectionForms/FormValue';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import { SYNC_DONE, SyncRecordTable, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { takeTurns } from '../bills/takeTurns';
import { isInspectionFormCheckCreate } from '../rights';
import { describeRefusal, isUndecided, LocalFailure } from './describeRefusal';
import type { Ask } from './sendChange';

const isGone = (error: RequestError) => error.response?.status === 404;

/** Brings inspection forms to the server, as the user and in the project that were current when it was made. */
export class FormReplay {
  private readonly store = new InspectionFormOfflineStore();
  private readonly entries = new SyncRecordTable();
  private readonly mayChangeForms = isInspectionFormCheckCreate();

  constructor(
    private readonly projectId: Id,
    private readonly ask: Ask,
  ) {}

  /** As for bills. */
  send = async (record: SyncTaskRecord): Promise<boolean> => {
    let id: Id = record.id;
    const isTaken = await takeTurns(`inspectionForm:${id}`, async () => {
      let waiting = await this.findWaiting(id);
      while (waiting) {
        const entry = waiting;
        try {
          id = await this.sendEntry(entry);
          waiting = await this.findWaiting(id);
        } catch (error) {
          if (isUndecided(error)) throw error;
          const { errMsg } = await describeRefusal(error);
          // No page shows a form that only this device has, but it can be tried again.
          await this.store.markRefused({ ...entry, errMsg, showSubmit: true });
          return false;
        }
      }
      return true;
    });
    if (isTaken && record.segmentId !== DELETED_SEGMENT) await this.read(id).catch(() => undefined);
    return isTaken;
  };

  private async findWaiting(id: Id): Promise<SyncTaskRecord | null> {
    const entry = await this.entries.getRecord({ id, type: 'inspectionForm' });
    return entry?.state === SYNC_DONE ? null : entry;
  }

  private async sendEntry(entry: SyncTaskRecord): Promise<Id> {
    const answer =
      entry.segmentId === DELETED_SEGMENT ? await this.remove(entry) : await this.sendBatch(entry);
    await this.store.markSent(entry, answer);
    return answer?.id ?? entry.id;
  }

  private async remove({ id, revision }: SyncTaskRecord): Promise<undefined> {
    try {
      await this.ask(() => api.deleteInspectionForm(this.projectId, id, `inspectionForm:${id}:${revision}`));
    } catch (error) {
      // Somebody else was faster.
      if (!isGone(error as RequestError)) throw error;
    }
  }

  /** Without the right to change forms the user has only made checks. */
  private async sendBatch({ id }: SyncTaskRecord): Promise<WrittenForm> {
    const sending = await this.store.getSubmitInfoById(id);
    if (!sending) throw new LocalFailure('本机已没有该表单的修改内容');
    const { batch, repeatKey } = sending;
    const { data } = await this.ask(() =>
      this.mayChangeForms || !batch.id
        ? api.submitInspectionFormsBatch(this.projectId, batch, repeatKey)
        : api.submitInspectionFormsRecordsBatch(this.projectId, batch, batch.id, repeatKey),
    );
    if (!data?.id) throw new Error('The server has not named the form');
    return data;
  }

  private async read(id: Id): Promise<void> {
    const { data } = await this.ask(() => api.getInspectionFormDetail(this.projectId, id, { slient: true }));
    if (data) await this.store.saveDownloaded(data, true);
  }
}
