import { openDatabaseAsync } from 'expo-sqlite';

export type SqlValue = string | number | null;
export type SqlRow = Record<string, SqlValue>;

/** One open SQL connection. Callers must not let two pieces of work interleave on it. */
export interface SqlConnection {
  run(sql: string, args?: SqlValue[]): Promise<void>;
  /** Any number of statements, without values. */
  exec(sql: string): Promise<void>;
  all(sql: string, args?: SqlValue[]): Promise<SqlRow[]>;
  close(): Promise<void>;
}

/** Browsers keep tables only under a safe address. */
export const isRefused = globalThis.isSecureContext === false;

let lastOpening: Promise<unknown> = Promise.resolve();

/** A browser refuses a second file while it is still starting up for the first one. */
const openInTurn = (fileName: string) => {
  const opening = lastOpening.then(() => openDatabaseAsync(fileName));
  lastOpening = opening.catch(() => undefined);
  return opening;
};

export const openSqlite = async (fileName: string): Promise<SqlConnection> => {
  const database = await openInTurn(fileName);
  return {
    run: async (sql, args = []) => void (await database.runAsync(sql, args)),
    exec: sql => database.execAsync(sql),
    all: (sql, args = []) => database.getAllAsync<SqlRow>(sql, args),
    close: () => database.closeAsync(),
  };
};
