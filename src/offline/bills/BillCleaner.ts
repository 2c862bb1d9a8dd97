import type { BillListRow } from '@/core/billTypes';
import { DateUtil } from '@/core/DateUtil';
import { isLocalId } from '@/core/isLocalId';
import { isNamedInInputs } from '@/core/keptInputs';
import { holdsInput } from '@/core/openInput';
import {
  QC_STATE_ACCEPTED,
  QC_STATE_CLOSED,
  QC_STATE_INSPECTED,
  QC_STATE_PRACTICE_REVIEWED,
  QC_STATE_QUALIFIED,
  QC_STATE_REVIEWED,
} from '@/framework/constants';
import { files } from '@/platform/files';
import { DirManager } from '../DirManager';
import { SYNC_DONE } from '../SyncRecordTable';
import type { TableDao } from '../TableDao';
import type { BillTables } from './BillDatabase';
import { BillReader } from './BillReader';
import type { BillValue } from './BillValue';
import { objectsIn } from './billPhotos';

/** Nobody has anything left to do with such a bill. */
const CLOSED = [
  QC_STATE_INSPECTED,
  QC_STATE_REVIEWED,
  QC_STATE_CLOSED,
  QC_STATE_PRACTICE_REVIEWED,
  QC_STATE_ACCEPTED,
  QC_STATE_QUALIFIED,
];

export const isClosed = (qcState?: string | null): boolean => CLOSED.includes(qcState ?? '');

const IS_SENT = `submitState IS NOT 'true'`;
const HAS_PHOTOS = `instr(value, '"storedPath"') > 0`;
const IS_CLOSED = `qcState IN (${CLOSED.map(state => `'${state}'`).join(', ')})`;
const ROWS_AT_ONCE = 200;

/** The photos of the server that the rows name, read page by page: there can be thousands of bills. */
const listObjects = async (table: TableDao, where?: string): Promise<string[]> => {
  const objects = new Set<string>();
  for (let page = 0; ; page += 1) {
    const rows = await table.queryRows({ where, order: 'key', paging: { page, size: ROWS_AT_ONCE } });
    for (const { value } of rows) for (const id of objectsIn(value)) objects.add(id);
    if (rows.length < ROWS_AT_ONCE) return [...objects];
  }
};

/** Takes from this device what the server has as well. */
export class BillCleaner extends BillReader {
  private readonly folders = new DirManager(new DirManager().getProjectPath());

  async clear(): Promise<void> {
    await this.database.transaction(async ({ bills, leave }) => {
      const withPhotos = await bills.queryRows({ where: HAS_PHOTOS });
      for (const row of withPhotos) leave(row);
      await bills.deleteAll();
    });
  }

  /** Takes everything away but the changes that still have to be sent, with their copies for undoing them. */
  async clearDownloaded(): Promise<void> {
    await this.database.transaction(async tables => {
      const { bills, leave } = tables;
      const withPhotos = await bills.queryRows({ where: `${IS_SENT} AND ${HAS_PHOTOS}` });
      for (const row of withPhotos) leave(row);
      const objects = await listObjects(bills, IS_SENT);
      await bills.deleteRows({ where: IS_SENT });
      await this.deletePictures(tables, objects);
    });
  }

  /**
   * Takes away some bills that came here to be worked on and were closed before that time, by the server's clock. What
   * a download has brought when it was closed already is here to be read, and stays.
   */
  async clearClosed(before: number): Promise<void> {
    // An open form may need whatever is here.
    if (holdsInput()) return;
    await this.database.transaction(async tables => {
      const { bills } = tables;
      const rows = await bills.queryRows({
        where: `${IS_SENT} AND ${IS_CLOSED} AND isForWork = 'true' AND NOT ${HAS_PHOTOS}`,
        order: 'updateTime',
        paging: { page: 0, size: ROWS_AT_ONCE },
      });
      const gone: string[] = [];
      for (const { key, value, updateTime } of rows) {
        if (!(DateUtil.toTime(updateTime) < before) || isNamedInInputs(key)) continue;
        const entry = await tables.sync.getRecord({ id: key, type: this.kind.type });
        if (entry && entry.state !== SYNC_DONE) continue;
        await bills.delete(key);
        gone.push(...objectsIn(value));
      }
      if (gone.length > 0) await this.deletePictures(tables, gone);
    });
  }

  /** Of bills that have just gone. They can be fetched again, so they go at once, before anybody could look for them. */
  private async deletePictures({ bills, backup, sync }: BillTables, objects: string[]): Promise<void> {
    await backup.deleteUnused(bills.tableName);
    // The log of what was sent goes on naming its photos.
    const waiting = await listObjects(sync, `state IS NOT '${SYNC_DONE}'`);
    const named = new Set([...(await listObjects(bills)), ...(await listObjects(backup)), ...waiting]);
    for (const id of new Set(objects)) {
      if (named.has(id)) continue;
      for (const path of [this.folders.getImagePathById(id), this.folders.getOriginImagePathById(id)])
        await files.unlink(path).catch(() => undefined);
    }
  }

  /** Bills of the server that somebody may have gone on with elsewhere. */
  async listOpen(): Promise<BillListRow[]> {
    const where = `${IS_SENT} AND NOT ${IS_CLOSED}`;
    const values = await this.database.bills.queryJson<BillValue>({ where });
    return values.map(({ item }) => item).filter(({ id }) => !isLocalId(id));
  }
}
