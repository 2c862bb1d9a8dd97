import { quoteName, type Row, type TableDatabase } from '@/framework/LocalDatabase';
import { DbSchema } from './DbSchema';
import type { SyncType } from './SyncRecordTable';
import { TableDao } from './TableDao';

/** Copies of bill rows as they were downloaded, to undo what was changed offline. */
export class BackupTable extends TableDao {
  constructor(
    private type: SyncType,
    db?: TableDatabase,
    tableName = DbSchema.getBackupName(),
  ) {
    super(tableName, db);
  }

  private keyOf(id: string | number): string {
    return `${this.type}:${id}`;
  }

  saveCopy(row: Row): Promise<void> {
    return this.updateJson(this.keyOf(row.key), row);
  }

  getCopy(id: string | number): Promise<Row | null> {
    return this.queryDataValueJson(this.keyOf(id));
  }

  deleteCopy(id: string | number): Promise<void> {
    return this.delete(this.keyOf(id));
  }

  /** Leaves only the copies of what the table of this type still has. */
  deleteUnused(billsName: string): Promise<void> {
    const prefix = this.keyOf('');
    return this.deleteRows({
      where: `substr(key, 1, ?) = ? AND substr(key, ?) NOT IN (SELECT key FROM ${quoteName(billsName)})`,
      args: [prefix.length, prefix, prefix.length + 1],
    });
  }

  async getDetailObj<Detail>(id: string | number): Promise<Detail | null> {
    const copy = await this.getCopy(id);
    return copy ? (JSON.parse(String(copy.value)).detail ?? null) : null;
  }
}
