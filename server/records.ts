import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';

/** Every kind of record counts its ids from here. */
const FIRST_ID = 9001;

export interface Scope {
  tenantId?: number;
  projectId?: number;
}

// biome-ignore lint/suspicious/noExplicitAny: each kind of record has its own fields.
export type Fields = Record<string, any>;
export type Stored<Type> = Type & { id: number };

const same = (column: string, value: number | undefined) =>
  value === undefined ? '' : ` AND ${column} = ${Number(value)}`;

/** The records of one kind. */
export class Collection<Type extends object = Fields> {
  constructor(
    private database: Database.Database,
    private kind: string,
  ) {}

  insert(record: Type & { id?: number }, { tenantId, projectId }: Scope = {}): Stored<Type> {
    const id = record.id ?? this.nextId();
    const stored = { ...record, id };
    this.database
      .prepare('INSERT INTO records (kind, id, tenantId, projectId, body) VALUES (?, ?, ?, ?, ?)')
      .run(this.kind, id, tenantId ?? null, projectId ?? null, JSON.stringify(stored));
    return stored;
  }

  /** An id is never given twice: a phone may still hold work for a record that was deleted meanwhile. */
  private nextId(): number {
    const { last } = this.database
      .prepare(
        `SELECT MAX(last) AS last FROM (
          SELECT MAX(id) AS last FROM records WHERE kind = ? UNION ALL SELECT last FROM counters WHERE kind = ?
        )`,
      )
      .get(this.kind, this.kind) as { last: number | null };
    const id = Math.max((last ?? 0) + 1, FIRST_ID);
    this.database.prepare('INSERT OR REPLACE INTO counters (kind, last) VALUES (?, ?)').run(this.kind, id);
    return id;
  }

  get(id: number | string, { tenantId, projectId }: Scope = {}): Stored<Type> | undefined {
    const row = this.database
      .prepare(
        `SELECT body FROM records WHERE kind = ? AND id = ?${same('tenantId', tenantId)}${same('projectId', projectId)}`,
      )
      .get(this.kind, Number(id)) as { body: string } | undefined;
    return row && JSON.parse(row.body);
  }

  /** The first record with that value in a field. What is missing equals nothing, not even another missing value. */
  find(
    field: keyof Type & string,
    value: unknown,
    { tenantId, projectId }: Scope = {},
  ): Stored<Type> | undefined {
    if (value === '' || (typeof value !== 'string' && typeof value !== 'number')) return undefined;
    const row = this.database
      .prepare(
        `SELECT body FROM records WHERE kind = ? AND json_extract(body, ?) = ?${same('tenantId', tenantId)}${same('projectId', projectId)} ORDER BY id LIMIT 1`,
      )
      .get(this.kind, `$.${field}`, value) as { body: string } | undefined;
    return row && JSON.parse(row.body);
  }

  list({ tenantId, projectId }: Scope = {}): Stored<Type>[] {
    const rows = this.database
      .prepare(
        `SELECT body FROM records WHERE kind = ?${same('tenantId', tenantId)}${same('projectId', projectId)} ORDER BY id`,
      )
      .all(this.kind) as { body: string }[];
    return rows.map(row => JSON.parse(row.body));
  }

  update(id: number | string, changes: Partial<Type>): Stored<Type> {
    return this.replace({ ...(this.get(id) as Stored<Type>), ...changes, id: Number(id) });
  }

  /** Nothing of the older record is left. */
  replace(record: Stored<Type>): Stored<Type> {
    this.database
      .prepare('UPDATE records SET body = ? WHERE kind = ? AND id = ?')
      .run(JSON.stringify(record), this.kind, record.id);
    return record;
  }

  remove(id: number | string): void {
    this.database.prepare('DELETE FROM records WHERE kind = ? AND id = ?').run(this.kind, Number(id));
  }

  clear(): void {
    this.database.prepare('DELETE FROM records WHERE kind = ?').run(this.kind);
  }
}

/** All records of the server, in one SQLite file. */
export class Records {
  private database: Database.Database;

  constructor(public folder: string) {
    mkdirSync(join(folder, 'objects'), { recursive: true });
    this.database = new Database(join(folder, 'server.db'));
    this.database.pragma('journal_mode = WAL');
    this.database.exec(`
      CREATE TABLE IF NOT EXISTS records (
        kind TEXT NOT NULL, id INTEGER NOT NULL, tenantId INTEGER, projectId INTEGER, body TEXT NOT NULL,
        PRIMARY KEY (kind, id)
      );
      CREATE TABLE IF NOT EXISTS counters (kind TEXT PRIMARY KEY, last INTEGER NOT NULL);
      CREATE INDEX IF NOT EXISTS records_scope ON records (kind, tenantId, projectId);
    `);
  }

  of<Type extends object = Fields>(kind: string): Collection<Type> {
    return new Collection<Type>(this.database, kind);
  }

  kinds(): string[] {
    return this.database.prepare('SELECT DISTINCT kind FROM records ORDER BY kind').pluck().all() as string[];
  }

  isEmpty(): boolean {
    return !this.database.prepare('SELECT 1 FROM records LIMIT 1').get();
  }

  clear(): void {
    this.database.exec('DELETE FROM records; DELETE FROM counters');
  }

  /** In all records, whatever their kind. */
  replaceText(old: string, text: string): void {
    this.database
      .prepare('UPDATE records SET body = replace(body, ?, ?) WHERE instr(body, ?)')
      .run(old, text, old);
  }

  inTransaction<Result>(work: () => Result): Result {
    return this.database.transaction(work)();
  }

  close(): void {
    this.database.close();
  }
}
