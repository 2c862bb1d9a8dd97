/*
 * Opens one file twice with different declarations, and checks that the second opening adds the
 * missing columns and tables without losing rows.
 */
import { deleteDatabases } from '@/platform/sqlite.node';
import { LocalDatabase, type TableDeclaration } from './LocalDatabase';

afterEach(deleteDatabases);

/**
 * The extra columns also form the index, so an upgrade must add a column before it can index it.
 */
const declare = (name: string, ...columns: string[]): TableDeclaration => ({
  name,
  primaryKey: 'key',
  properties: Object.fromEntries(['key', 'value', ...columns].map(column => [column, 'string'])),
  indexes: [columns],
});

const open = (...schema: TableDeclaration[]) => new LocalDatabase({ schema, fileName: 'upgrade.db' });

it('gives the tables of an older app their new columns, and keeps their rows', async () => {
  const older = open(declare('bills', 'state'));
  await older.updateData('bills', { key: '1', value: 'kept', state: 'open' });
  await older.close();
  // The statements of an upgrade are joined by semicolons and run in one go; this name survives
  // that only when quoted, with its own quotes doubled.
  const newer = open(declare('bills', 'state', 'user; "name"'), declare('notes', 'state'));
  await newer.updateData('bills', { key: '2', value: 'new', 'user; "name"': 'a' });
  const rows = await newer.query('SELECT * FROM bills ORDER BY key');
  expect([rows.item(0), rows.item(1)]).toMatchObject([
    { value: 'kept', state: 'open', 'user; "name"': null },
    { value: 'new', 'user; "name"': 'a' },
  ]);
  // Rejects if the new table was not created.
  expect((await newer.query('SELECT * FROM notes')).length).toBe(0);
  await newer.close();
});
