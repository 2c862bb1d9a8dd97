import { isRefused, openSqlite, type SqlConnection, type SqlRow, type SqlValue } from '@/platform/sqlite';

export interface TableDeclaration {
  name: string;
  primaryKey: 'key';
  properties: Record<string, 'string'>;
  /** Columns by which long lists are filtered and ordered, one list for each index. */
  indexes?: string[][];
}

export type Row = Record<string, unknown> & { key: string };

export interface QueryResult {
  length: number;
  // biome-ignore lint/suspicious/noExplicitAny: rows hold the columns of their table.
  item(index: number): Record<string, any>;
}

/** What works on the tables: the database itself, or one transaction on it. */
export interface TableDatabase {
  query(sql: string, args?: unknown[]): Promise<QueryResult>;
  /** Inserts the row, or replaces the one with its key. Members that are no column are ignored. */
  updateData(table: string, row: Row): Promise<void>;
  /** A null key deletes every row. */
  deleteData(table: string, key: string | number | null): Promise<void>;
  /** All or nothing. Only the handed-in database may be used inside, or the work waits for itself. */
  transaction<Result>(work: (inner: TableDatabase) => Promise<Result>): Promise<Result>;
}

/** User names and the like become part of table names, so every name is quoted. */
export const quoteName = (name: string): string => `"${name.replaceAll('"', '""')}"`;

const toSqlValue = (value: unknown): SqlValue => {
  if (value === null || value === undefined) return null;
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
};

const toResult = (rows: SqlRow[]): QueryResult => ({ length: rows.length, item: index => rows[index] });

class DatabaseSession implements TableDatabase {
  constructor(
    private connection: SqlConnection,
    private tables: Map<string, TableDeclaration>,
  ) {}

  async query(sql: string, args: unknown[] = []): Promise<QueryResult> {
    return toResult(await this.connection.all(sql, args.map(toSqlValue)));
  }

  async updateData(table: string, row: Row): Promise<void> {
    const declared = this.tables.get(table);
    if (!declared) throw new Error(`No such table: ${table}`);
    const columns = [
      'key',
      ...Object.keys(declared.properties).filter(column => column !== 'key' && column in row),
    ];
    const names = columns.map(quoteName).join(', ');
    const marks = columns.map(() => '?').join(', ');
    const changes = columns.slice(1).map(column => `${quoteName(column)} = excluded.${quoteName(column)}`);
    const conflict = changes.length > 0 ? `DO UPDATE SET ${changes.join(', ')}` : 'DO NOTHING';
    await this.connection.run(
      `INSERT INTO ${quoteName(table)} (${names}) VALUES (${marks}) ON CONFLICT (key) ${conflict}`,
      columns.map(column => toSqlValue(row[column])),
    );
  }

  async deleteData(table: string, key: string | number | null): Promise<void> {
    if (key === null) await this.connection.run(`DELETE FROM ${quoteName(table)}`);
    else await this.connection.run(`DELETE FROM ${quoteName(table)} WHERE key = ?`, [String(key)]);
  }

  transaction<Result>(work: (inner: TableDatabase) => Promise<Result>): Promise<Result> {
    return work(this);
  }
}

/** The columns that each table already has. */
const readColumns = async (connection: SqlConnection): Promise<Set<string>> => {
  const rows = await connection.all(
    `SELECT tables.name || '.' || columns.name AS name
      FROM sqlite_master AS tables JOIN pragma_table_info(tables.name) AS columns WHERE tables.type = 'table'`,
  );
  return new Set(rows.map(({ name }) => String(name)));
};

const declareTable = ({ name, properties, indexes = [] }: TableDeclaration, known: Set<string>): string[] => {
  const table = quoteName(name);
  const columns = Object.keys(properties).filter(column => column !== 'key');
  const declarations = columns.map(column => `${quoteName(column)} TEXT`);
  const isNew = !known.has(`${name}.key`);
  return [
    ...(isNew ? [`CREATE TABLE ${table} (${['key TEXT PRIMARY KEY', ...declarations].join(', ')})`] : []),
    ...columns
      .filter(column => !isNew && !known.has(`${name}.${column}`))
      .map(column => `ALTER TABLE ${table} ADD COLUMN ${quoteName(column)} TEXT`),
    ...indexes.map(index => {
      const indexName = quoteName(`${name}_${index.join('_')}`);
      return `CREATE INDEX IF NOT EXISTS ${indexName} ON ${table} (${index.map(quoteName).join(', ')})`;
    }),
  ];
};

const CANNOT_OPEN = isRefused
  ? '当前网址不是 HTTPS，浏览器无法保存本机数据'
  : '无法打开本机数据，请关闭其他窗口或重启应用后重试';

/**
 * The tables of one file. Work is queued: the engine lets other statements into a transaction that is
 * still open, and they would be undone with it.
 */
export class LocalDatabase implements TableDatabase {
  private connection!: SqlConnection;
  private session!: DatabaseSession;
  private ready: Promise<void>;
  private last: Promise<unknown> = Promise.resolve();

  constructor({ schema, fileName = 'domvale.db' }: { schema: TableDeclaration[]; fileName?: string }) {
    this.ready = this.open(schema, fileName).catch(cause => {
      throw Object.assign(new Error(CANNOT_OPEN), { cause });
    });
    // A failed opening reaches every caller through `enqueue`.
    this.ready.catch(() => undefined);
  }

  private async open(schema: TableDeclaration[], fileName: string) {
    this.connection = await openSqlite(fileName);
    // A transaction then waits for the disk once and not four times; where this is not to be had, nothing changes.
    await this.connection.all('PRAGMA journal_mode = WAL');
    // What is reported as saved must be there when the battery dies in the next moment.
    await this.connection.run('PRAGMA synchronous = FULL');
    this.session = new DatabaseSession(this.connection, new Map(schema.map(table => [table.name, table])));
    await this.inTransaction(async () => {
      const known = await readColumns(this.connection);
      // In one go: each statement of its own takes a message to the tables' thread and back.
      await this.connection.exec(schema.flatMap(table => declareTable(table, known)).join(';'));
    });
  }

  /** Whether it could be opened at all. */
  isOpen(): Promise<boolean> {
    return this.ready.then(
      () => true,
      () => false,
    );
  }

  private async inTransaction<Result>(work: () => Promise<Result>): Promise<Result> {
    await this.connection.run('BEGIN IMMEDIATE');
    try {
      const result = await work();
      await this.connection.run('COMMIT');
      return result;
    } catch (error) {
      await this.connection.run('ROLLBACK');
      throw error;
    }
  }

  private enqueue<Result>(work: () => Promise<Result>): Promise<Result> {
    const result = this.last.then(() => this.ready).then(work);
    this.last = result.catch(() => undefined);
    return result;
  }

  query(sql: string, args?: unknown[]): Promise<QueryResult> {
    return this.enqueue(() => this.session.query(sql, args));
  }

  updateData(table: string, row: Row): Promise<void> {
    return this.enqueue(() => this.session.updateData(table, row));
  }

  deleteData(table: string, key: string | number | null): Promise<void> {
    return this.enqueue(() => this.session.deleteData(table, key));
  }

  transaction<Result>(work: (inner: TableDatabase) => Promise<Result>): Promise<Result> {
    return this.enqueue(() => this.inTransaction(() => work(this.session)));
  }

  /** After the work that is queued. */
  close(): Promise<void> {
    return this.enqueue(() => this.connection.close()).catch(() => undefined);
  }
}
