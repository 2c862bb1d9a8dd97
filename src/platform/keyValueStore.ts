export interface KeyValueStore {
  get(key: string): Promise<string | null>;
  set(key: string, text: string): Promise<void>;
}

export const keyValueStore: KeyValueStore = {
  get: async key => localStorage.getItem(key),
  set: async (key, text) => localStorage.setItem(key, text),
};
