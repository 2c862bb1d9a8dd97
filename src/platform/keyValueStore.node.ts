/*
 * Keeps texts in memory for this process; a missing key gives null.
 */
import type { KeyValueStore } from './keyValueStore';

const entries = new Map<string, string>();

export const keyValueStore: KeyValueStore = {
  get: async key => entries.get(key) ?? null,
  set: async (key, text) => void entries.set(key, text),
};
