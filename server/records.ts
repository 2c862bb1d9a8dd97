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

interface Row {
  id: number;
  tenantId: number | null;
  projectId: number | null;
  record: Fields;
}

/** Everybody gets the same records of a list, so nobody may change them there. */
const freeze = <Value>(value: Value): Value => {
  if (typeof value === 'object' && value !== null) Object.values(Object.freeze(value)).forEach(freeze);
  return value;
};

const same = (column: string, value: number | undefined) =>
  value === undefined ? '' : ` AND ${column} = ${Number(value)}`;

/** The records of one kind. */
export class Collection<Type extends object = Fields> {
  constructor(
    private database: Database.Database,
    private kind: string,
    private lists: Map<string, Row[]>,
  ) {}

  /** Read once: to unpack all bills for each list would keep everybody waiting. */
  private rows(): Row[] {
    const known = this.lists.get(this.kind);
    if (known) return known;
    const stored = this.database
      .prepare('SELECT id, tenantId, projectId, body FROM records WHERE kind = ? ORDER BY id')
      .all(this.kind) as (Omit<Row, 'record'> & { body: string })[];
    const rows = stored.map(({ body, ...row }) => ({ ...row, record: freeze(JSON.parse(body)) }));
    this.lists.set(this.kind, rows);
    return rows;
  }

  /** What is stored is read anew, as it will be after a restart. */
  private follow(id: number, body?: string, { tenantId = null, projectId = null }: Partial<Row> = {}): void {
    const rows = this.lists.get(this.kind);
    if (!rows) return;
    const index = rows.findIndex(row => row.id >= id);
    const known = rows[index]?.id === id ? rows[index] : undefined;
    const place = index < 0 ? rows.length : index;
    const scope = known ?? { id, tenantId, projectId };
    rows.splice(place, known ? 1 : 0, ...(body ? [{ ...scope, record: freeze(JSON.parse(body)) }] : []));
  }

  insert(record: Type & { id?: number }, { tenantId, projectId }: Scope = {}): Stored<Type> {
    const id = record.id ?? this.nextId();
    const stored = { ...record, id };
    const body = JSON.stringify(stored);
    this.database
      .prepare('INSERT INTO records (kind, id, tenantId, projectId, body) VALUES (?, ?, ?, ?, ?)')
      .run(this.kind, id, tenantId ?? null, projectId ?? null, body);
    this.follow(id, body, { tenantId, projectId });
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
    // The plus keeps SQLite from going through all records in the order of their ids, past the index.
    const row = this.database
      .prepare(
        `SELECT body FROM records WHERE kind = ? AND json_extract(body, '$.${field}') = ?${same('tenantId', tenantId)}${same('projectId', projectId)} ORDER BY +id LIMIT 1`,
      )
      .get(this.kind, value) as { body: string } | undefined;
    return row && JSON.parse(row.body);
  }

  list({ tenantId, projectId }: Scope = {}): Stored<Type>[] {
    return this.rows()
      .filter(
        row =>
          (tenantId === undefined || row.tenantId === tenantId) &&
          (projectId === undefined || row.projectId === projectId),
      )
      .map(({ record }) => record as Stored<Type>);
  }

  update(id: number | string, changes: Partial<Type>): Stored<Type> {
    return this.replace({ ...(this.get(id) as Stored<Type>), ...changes, id: Number(id) });
  }

  /** Nothing of the older record is left. */
  replace(record: Stored<Type>): Stored<Type> {
    const body = JSON.stringify(record);
    this.database
      .prepare('UPDATE records SET body = ? WHERE kind = ? AND id = ?')
      .run(body, this.kind, record.id);
    this.follow(record.id, body);
    return record;
  }

  remove(id: number | string): void {
    this.database.prepare('DELETE FROM records WHERE kind = ? AND id = ?').run(this.kind, Number(id));
    this.follow(Number(id));
  }

  clear(): void {
    this.database.prepare('DELETE FROM records WHERE kind = ?').run(this.kind);
    this.lists.delete(this.kind);
  }
}

/** All records of the server, in one SQLite file. */
export class Records {
  private database: Database.Database;
  private lists = new Map<string, Row[]>();
  private file: string;

  constructor(public folder: string) {
    mkdirSync(join(folder, 'objects'), { recursive: true });
    this.file = join(folder, 'server.db');
    try {
      this.database = this.open(this.file);
    } catch (error) {
      throw this.explain(error);
    }
  }

  /** Names the file when it is damaged. */
  private explain(error: unknown): unknown {
    if (!/^SQLITE_(NOTADB|CORRUPT)/.test((error as { code?: string }).code ?? '')) return error;
    const reason = (error as Error).message;
    return new Error(
      `${this.file} can't be read (${reason}). Put a copy back, or move it away to begin anew.`,
    );
  }

  private open(file: string): Database.Database {
    const database = new Database(file);
    database.pragma('journal_mode = WAL');
    // What was answered as taken is there after a power cut.
    database.pragma('synchronous = FULL');
    database.exec(`
      CREATE TABLE IF NOT EXISTS records (
        kind TEXT NOT NULL, id INTEGER NOT NULL, tenantId INTEGER, projectId INTEGER, body TEXT NOT NULL,
        PRIMARY KEY (kind, id)
      );
      CREATE TABLE IF NOT EXISTS counters (kind TEXT PRIMARY KEY, last INTEGER NOT NULL);
      CREATE INDEX IF NOT EXISTS records_scope ON records (kind, tenantId, projectId);
      CREATE INDEX IF NOT EXISTS records_object ON records (kind, json_extract(body, '$.objectId'));
      CREATE INDEX IF NOT EXISTS records_token ON records (kind, json_extract(body, '$.token'));
    `);
    return database;
  }

  /** Another server may work with the same folder. */
  private version: unknown;

  of<Type extends object = Fields>(kind: string): Collection<Type> {
    const version = this.database.pragma('data_version', { simple: true });
    if (version !== this.version) this.lists.clear();
    this.version = version;
    return new Collection<Type>(this.database, kind, this.lists);
  }

  kinds(): string[] {
    return this.database.prepare('SELECT DISTINCT kind FROM records ORDER BY kind').pluck().all() as string[];
  }

  isEmpty(): boolean {
    return !this.database.prepare('SELECT 1 FROM records LIMIT 1').get();
  }

  clear(): void {
    this.database.exec('DELETE FROM records; DELETE FROM counters');
    this.lists.clear();
  }

  /** Whether somebody of a tenant has made a record, has a part in one or is told of one, whatever its kind. */
  namesUser(id: number): boolean {
    const found = this.database
      .prepare(
        `SELECT 1 FROM records, json_tree(body) WHERE instr(body, ?)
          AND (key LIKE '%userId' OR key IN ('creatorId', 'receiverId')) AND CAST(atom AS INTEGER) = ? LIMIT 1`,
      )
      .get(String(id), id);
    return !!found;
  }

  /** In all records, whatever their kind. */
  replaceText(old: string, text: string): void {
    this.database
      .prepare('UPDATE records SET body = replace(body, ?, ?) WHERE instr(body, ?)')
      .run(old, text, old);
    this.lists.clear();
  }

  inTransaction<Result>(work: () => Result): Result {
    try {
      return this.database.transaction(work)();
    } catch (error) {
      // They may hold what has just been taken back.
      this.lists.clear();
      throw this.explain(error);
    }
  }

  close(): void {
    this.database.close();
  }
}
