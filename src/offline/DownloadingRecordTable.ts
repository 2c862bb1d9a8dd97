/*
 * Keeps one row for each download: its state as JSON and a flag that tells whether it is running.
 * Saving and deleting emit point_refresh only after the write, so that listeners who read again
 * find the new state.
 */
import { deviceEvents } from '@/platform/deviceEvents';
import { DbSchema } from './DbSchema';
import { type StoredRow, TableDao } from './TableDao';

/** The downloads that run or are paused: bill batches, and packages of models and drawings. */
export class DownloadingRecordTable {
  private table = new TableDao(DbSchema.getDownloadingName());

  getAllRecords(): Promise<StoredRow[]> {
    // Matches the text 'true', as the column is declared a string. Records saved with
    // isDownloading false are found only by key.
    return this.table.queryRows({ where: 'downloading = ?', args: ['true'], order: 'key DESC' });
  }

  getRecordByKey<RecordValue>(key: string): Promise<RecordValue[]> {
    // The key is the primary key, so the array holds one record at most.
    return this.table.queryJson({ where: 'key = ?', args: [key] });
  }

  async saveRecord(key: string, value: object, isDownloading: boolean): Promise<void> {
    await this.table.updateData({ key, value: JSON.stringify(value), downloading: isDownloading });
    deviceEvents.emit('point_refresh', {});
  }

  async deleteRecord(key: string): Promise<void> {
    await this.delete(key);
    deviceEvents.emit('point_refresh', {});
  }

  /** Without a notice to the lists. */
  delete(key: string): Promise<void> {
    return this.table.delete(key);
  }

  clear(): Promise<void> {
    return this.table.deleteAll();
  }
}
