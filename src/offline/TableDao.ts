import { quoteName, type Row, type TableDatabase } from '@/framework/LocalDatabase';
import { DbSchema } from './DbSchema';

/** Columns of a row; one that was never written is null. */
export type StoredRow = Record<string, string | null> & { key: string; value: string };

export interface RowQuery {
  /** A condition over columns, with "?" for each value in `args`. */
  where?: string;
  args?: unknown[];
  /** Such as "updateTime DESC". */
  order?: string;
  /** Pages count from 0. */
  paging?: { page: number; size: number };
}

/**
 * One table of the current user, tenant and project. Made anew for each use; inside a transaction it is
 * made with the transaction's own database.
 */
export class TableDao {
  constructor(
    readonly tableName: string,
    readonly db: TableDatabase = DbSchema.getRealm(),
  ) {}

  updateData(row: Row): Promise<void> {
    return this.db.updateData(this.tableName, row);
  }

  insert(key: string | number, value: string): Promise<void> {
    return this.updateData({ key: String(key), value });
  }

  updateJson(key: string | number, value: unknown): Promise<void> {
    return this.insert(key, JSON.stringify(value));
  }

  delete(key: string | number | null): Promise<void> {
    return this.db.deleteData(this.tableName, key);
  }

  deleteAll(): Promise<void> {
    return this.delete(null);
  }

  async deleteRows({ where, args = [] }: { where: string; args?: unknown[] }): Promise<void> {
    // Not every engine takes a query that answers nothing.
    await this.db.query(`DELETE FROM ${quoteName(this.tableName)} WHERE ${where} RETURNING key`, args);
  }

  async queryRows({ where, args = [], order, paging }: RowQuery = {}): Promise<StoredRow[]> {
    const sql = [`SELECT * FROM ${quoteName(this.tableName)}`];
    if (where) sql.push(`WHERE ${where}`);
    if (order) sql.push(`ORDER BY ${order}`);
    if (paging) sql.push(`LIMIT ${Number(paging.size)} OFFSET ${Number(paging.page) * Number(paging.size)}`);
    const result = await this.db.query(sql.join(' '), args);
    return Array.from({ length: result.length }, (_, index) => result.item(index) as StoredRow);
  }

  /** The stored JSON values of the rows. */
  async queryJson<Value>(query: RowQuery = {}): Promise<Value[]> {
    return (await this.queryRows(query)).map(row => JSON.parse(row.value));
  }

  async queryRow(key: string | number): Promise<StoredRow | null> {
    return (await this.queryRows({ where: 'key = ?', args: [String(key)] }))[0] ?? null;
  }

  async queryDataValueJson<Value>(key: string | number): Promise<Value | null> {
    const row = await this.queryRow(key);
    return row ? JSON.parse(row.value) : null;
  }

  async getCount({ where, args = [] }: Pick<RowQuery, 'where' | 'args'> = {}): Promise<number> {
    const condition = where ? ` WHERE ${where}` : '';
    const result = await this.db.query(
      `SELECT COUNT(*) AS count FROM ${quoteName(this.tableName)}${condition}`,
      args,
    );
    return Number(result.item(0).count);
  }

  async isHasRecords(): Promise<boolean> {
    return (await this.getCount()) > 0;
  }
}
