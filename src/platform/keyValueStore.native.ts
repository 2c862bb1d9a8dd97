/*
 * Passes reads and writes to SQLite-backed storage, without the optional window methods.
 */
import { Storage } from 'expo-sqlite/kv-store';
import type { KeyValueStore } from './keyValueStore';

export const keyValueStore: KeyValueStore = {
  get: key => Storage.getItem(key),
  set: (key, text) => Storage.setItem(key, text),
};
