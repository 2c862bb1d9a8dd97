/*
 * Copies a record with just the named fields or without them; names that the record lacks are
 * skipped.
 */
import type { Fields } from './records';

export const pick = (record: Fields, names: string[]): Fields =>
  Object.fromEntries(names.filter(name => name in record).map(name => [name, record[name]]));

export const omit = (record: Fields, names: string[]): Fields =>
  Object.fromEntries(Object.entries(record).filter(([name]) => !names.includes(name)));
