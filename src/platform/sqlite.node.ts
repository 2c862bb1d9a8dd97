/*
 * Puts better-sqlite3, whose calls block, behind the promises of `SqlConnection`, with its
 * databases as files in a temporary folder.
 */
import { mkdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import type { SqlConnection, SqlRow } from './sqlite';

export const isRefused = false;

/**
 * The process number keeps processes that run side by side out of each other's databases.
 */
const folder = join(tmpdir(), `domvale-sqlite-${process.pid}`);

export const openSqlite = async (fileName: string): Promise<SqlConnection> => {
  // Repeated at each opening, because `deleteDatabases` removes the folder.
  mkdirSync(folder, { recursive: true });
  const database = new Database(join(folder, fileName));
  return {
    // Being `async`, these turn what the library throws into a rejection.
    run: async (sql, args = []) => void database.prepare(sql).run(...args),
    exec: async sql => void database.exec(sql),
    all: async (sql, args = []) => database.prepare(sql).all(...args) as SqlRow[],
    close: async () => void database.close(),
  };
};

/** As when the app is taken off the phone; whoever calls this has closed them. */
export const deleteDatabases = (): void => rmSync(folder, { recursive: true, force: true });
