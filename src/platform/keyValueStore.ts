export interface KeyValueStore {
  get(key: string): Promise<string | null>;
  set(key: string, text: string): Promise<void>;
  /** What another window of the browser has written since this one last read or wrote it. */
  readOthers?(key: string): string | null;
  /** What no other window reads. It goes with this one. */
  getOwn?(key: string): string | null;
  setOwn?(key: string, text: string): void;
  /** Tells when another window has written; the answer ends that. */
  onOthers?(key: string, listener: () => void): () => void;
}

const known = new Map<string, string | null>();

export const keyValueStore: KeyValueStore = {
  async get(key) {
    const text = localStorage.getItem(key);
    known.set(key, text);
    return text;
  },
  async set(key, text) {
    localStorage.setItem(key, text);
    known.set(key, text);
  },
  readOthers(key) {
    const text = localStorage.getItem(key);
    return text === known.get(key) ? null : text;
  },
  getOwn: key => sessionStorage.getItem(key),
  setOwn: (key, text) => sessionStorage.setItem(key, text),
  onOthers(key, listener) {
    const tell = (event: StorageEvent) => event.key === key && listener();
    window.addEventListener('storage', tell);
    return () => window.removeEventListener('storage', tell);
  },
};
