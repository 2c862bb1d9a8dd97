import type { Id } from '@/core/billTypes';
import type { RequestError } from '@/core/http';
import type { WaitingChange } from '@/offline/bills/BillKeeper';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { DirManager } from '@/offline/DirManager';
import { ImageDownloader } from '@/offline/ImageDownloader';
import type { SyncTaskRecord } from '@/offline/SyncRecordTable';
import { files } from '@/platform/files';
import type { BillSource, ServiceCalls } from '../bills/billService';
import { readOnline } from '../bills/followOnlineWrite';
import { keepPictures } from '../bills/keepCopy';
import { takeTurns } from '../bills/takeTurns';
import { describeRefusal, isUndecided, LocalFailure } from './describeRefusal';
import {
  type Ask,
  type Change,
  isNewBill,
  sendChange,
  sendChangedCreate,
  type WriteCalls,
} from './sendChange';
import { uploadPhotos } from './uploadPhotos';

const READS_AT_ONCE = 4;

export interface ReplayedKind extends Pick<BillSource, 'readStaged'> {
  calls: ServiceCalls & WriteCalls;
  store: BillOfflineStore;
}

/** Brings the bills of one kind to the server, as the user and in the project that were current when it was made. */
export class BillReplay {
  private readonly pictures = new ImageDownloader();
  private readonly folders = new DirManager(new DirManager().getProjectPath());

  constructor(
    private readonly kind: ReplayedKind,
    private readonly ask: Ask,
  ) {}

  /**
   * Sends a change, and what is written of the bill meanwhile. Answers whether the server has taken it; fails
   * when nobody has decided that, and the change goes on waiting.
   */
  send = (record: SyncTaskRecord): Promise<boolean> =>
    // The bill's form may still be open, and be sending it at this moment.
    takeTurns(String(record.id), async () => {
      const { store } = this.kind;
      let waiting = await store.startSending(record);
      while (waiting) {
        const { entry } = waiting;
        try {
          const left = await this.sendWaiting(waiting);
          waiting = left === null ? null : await store.startSending({ id: left, type: entry.type });
        } catch (error) {
          if (isUndecided(error)) throw error;
          await store.markRefused(entry, await describeRefusal(error, entry.qcState));
          return false;
        }
      }
      return true;
    });

  /** Answers the id of the bill when more of it was written meanwhile. */
  private async sendWaiting({ entry, submitInfo }: WaitingChange): Promise<Id | null> {
    const { calls, store } = this.kind;
    if (!submitInfo) throw new LocalFailure('本机已没有该单据的修改内容');
    const { id, type, qcState = '', revision, sentRevision, repeatKey, uploads } = entry;
    const keep: Parameters<typeof uploadPhotos>[1]['keep'] = async (path, photo) => {
      await store.markUploaded(entry, path, photo);
      // It would be fetched again for the bill's copy on this device.
      const copy = this.folders.getOriginImagePathById(photo.objectId as string);
      await files.copy(path, copy).catch(() => undefined);
    };
    const change: Change = {
      qcState,
      projectId: submitInfo.projectId,
      type: submitInfo.inspectionType ?? '',
      id: submitInfo.fileId ?? id,
      billId: submitInfo.inspectionId ?? id,
      body: await uploadPhotos((submitInfo.props ?? {}) as Change['body'], { uploads, ask: this.ask, keep }),
      createKey: repeatKey ?? `${type}:${id}`,
      changeKey: `${type}:${id}:${revision}`,
    };
    const isAsTried = !sentRevision || sentRevision === revision;
    const { data } = await (isAsTried ? sendChange : sendChangedCreate)(calls, change, this.ask);
    if (!isNewBill(qcState)) return (await store.markSent(entry)) ? null : id;
    if (!data?.id) throw new Error('The server has not named the new bill');
    return (await store.markSent(entry, data)) ? null : data.id;
  }

  /** Only the server knows in which state its bills are after the changes. */
  async readSentBills(projectId: Id): Promise<void> {
    const bills = await this.kind.store.getSentBills();
    const readNext = async (): Promise<void> => {
      for (let bill = bills.shift(); bill; bill = bills.shift())
        await this.readBill({ projectId, id: bill.id, type: bill.inspectionType });
    };
    try {
      await Promise.all(Array.from({ length: READS_AT_ONCE }, readNext));
    } finally {
      // Without a connection the others need not try.
      bills.length = 0;
    }
  }

  private async readBill(bill: Parameters<typeof readOnline>[1]): Promise<void> {
    const { calls, store, readStaged } = this.kind;
    try {
      const detail = await this.ask(() => readOnline(calls, bill));
      if (!detail?.inspectionInfo) return await store.forgetSent(bill.id);
      const copy = { detail, ...(await this.ask(async () => readStaged?.(detail))) };
      await store.saveDownloaded(copy);
      // Nothing waits for the pictures, least of all the next change.
      takeTurns('pictures', () => keepPictures(copy, this.pictures)).catch(() => undefined);
    } catch (error) {
      if (isUndecided(error)) throw error;
      if ((error as RequestError).response?.status === 404) await store.forgetSent(bill.id);
    }
  }
}
