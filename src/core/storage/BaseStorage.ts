import { BASE_URL } from '@/core/config';
import { hex_md5 } from '@/framework/digest';
import { Toast } from '@/framework/Toast';
import { keyValueStore } from '@/platform/keyValueStore';
import { secretStore } from '@/platform/secretStore';

// biome-ignore lint/suspicious/noExplicitAny: the document holds any JSON value.
export type StoredValue = any;
type StoredDocument = Record<string, StoredValue>;

const ENTRY_KEY = `__storageData_${BASE_URL}`;
const SECRETS_NAME = `tokens.${hex_md5(BASE_URL)}`;

/** All that the app keeps across starts, apart from tables and files: one document, held in memory. */
export class BaseStorage {
  storageData: StoredDocument = {};
  /** As the document lies on the disk, where other windows of a browser write too. */
  private stored: StoredDocument = {};
  /** By key: which parts of the value, or nothing when it is new as a whole. */
  private changes = new Map<string, Set<string> | null>();
  private secrets: StoredDocument = {};
  private isWriting = false;
  private isDocumentRead = true;
  private areSecretsRead = true;
  private haveSecretsChanged = false;
  private isDiskFull = false;
  private lastWrite: Promise<unknown> = Promise.resolve();

  /** Keys whose values lie in the phone's secure store, where there is one. */
  protected isSecret(_key: string): boolean {
    return false;
  }

  /** Each window of a browser keeps its own values of them, also when it is loaded anew. */
  protected isOfWindow(_key: string): boolean {
    return false;
  }

  private home(key: string): StoredDocument {
    if (!secretStore || !this.isSecret(key)) {
      this.changes.set(key, null);
      return this.storageData;
    }
    this.haveSecretsChanged = true;
    return this.secrets;
  }

  setItem(key: string, value: StoredValue, save = true): void {
    this.home(key)[key] = value;
    if (save) this._saveStorageData();
  }

  /**
   * For a value whose parts have nothing to do with each other, such as the rights in each project: another window of
   * the browser may have changed some of them. Without a value the part goes.
   */
  setPart(key: string, part: string, value?: StoredValue, save = true): void {
    const { [part]: _before, ...others } = this.storageData[key] ?? {};
    this.storageData[key] = value === undefined ? others : { ...others, [part]: value };
    const parts = this.changes.get(key);
    if (parts !== null) this.changes.set(key, new Set(parts).add(part));
    if (save) this._saveStorageData();
  }

  getItem(key: string): StoredValue {
    return this.secrets[key] ?? this.storageData[key];
  }

  removeItem(key: string): void {
    delete this.home(key)[key];
    this._saveStorageData();
  }

  /** An empty value reads as the default, also a stored false, 0 or "". */
  loadItem<Value>(key: string, defaultValue?: Value, callback?: (value: Value) => void): Value {
    const value = this.getItem(key);
    if (!value) return defaultValue as Value;
    callback?.(value);
    return value;
  }

  resetStorageData(): void {
    for (const key of Object.keys({ ...this.stored, ...this.storageData })) this.changes.set(key, null);
    this.storageData = {};
    this.secrets = {};
    this.areSecretsRead = true;
    this.haveSecretsChanged = true;
    this._saveStorageData();
  }

  /** Changes made in one go cost one write; writes reach the disk in their order. */
  _saveStorageData(): void {
    if (this.isWriting) return;
    this.isWriting = true;
    this.lastWrite = this.lastWrite
      .then(() => {
        this.isWriting = false;
        return this.write();
      })
      .then(
        () => this.noteWrite(true),
        () => this.noteWrite(false),
      );
  }

  /** Memory stays right after a failure, and the next change writes everything again; until then a restart loses it. */
  private noteWrite(isWritten: boolean): void {
    if (!isWritten && !this.isDiskFull)
      Toast.whenUncovered(() => Toast.info('存储空间不足，请清理后重试', 3));
    this.isDiskFull = !isWritten;
  }

  private async write(): Promise<void> {
    if (this.haveSecretsChanged) await this.writeSecrets();
    if (this.isDocumentRead) await this.writeDocument();
  }

  /** What another window of the browser has written since. */
  private readOthers(): StoredDocument | null {
    try {
      return JSON.parse(keyValueStore.readOthers?.(ENTRY_KEY) ?? 'null');
    } catch {
      return null;
    }
  }

  protected followOthers(listener: (document: StoredDocument) => void): () => void {
    // This window may have written since, and what the other one had written along with its own.
    const tell = () => listener(this.readOthers() ?? this.stored);
    return keyValueStore.onOthers?.(ENTRY_KEY, tell) ?? (() => undefined);
  }

  /** Only what was changed here: in another window somebody may have signed out, or in, since. */
  private async writeDocument(): Promise<void> {
    const { changes } = this;
    this.changes = new Map();
    const document = { ...(this.readOthers() ?? this.stored) };
    for (const [key, parts] of changes) {
      const mine = this.storageData[key];
      const changed = [...(parts ?? [])].map(part => [part, mine?.[part]]);
      document[key] = parts ? { ...document[key], ...Object.fromEntries(changed) } : mine;
    }
    try {
      await keyValueStore.set(ENTRY_KEY, JSON.stringify(document));
      const own = Object.entries(this.storageData).filter(([key]) => this.isOfWindow(key));
      keyValueStore.setOwn?.(ENTRY_KEY, JSON.stringify(Object.fromEntries(own)));
      this.stored = document;
    } catch (error) {
      for (const key of changes.keys()) this.changes.set(key, null);
      throw error;
    }
  }

  private async writeSecrets(): Promise<void> {
    await this.loadSecrets();
    this.haveSecretsChanged = false;
    try {
      await secretStore?.set(SECRETS_NAME, JSON.stringify(this.secrets));
      for (const key of secretStore ? this.listClearSecrets() : []) {
        delete this.storageData[key];
        this.changes.set(key, null);
      }
    } catch {
      this.haveSecretsChanged = true;
    }
  }

  async _loadStorageData(): Promise<object> {
    await this.lastWrite;
    // Nothing is written over a document that could not be read.
    this.isDocumentRead = false;
    const text = await keyValueStore.get(ENTRY_KEY);
    this.isDocumentRead = true;
    const document: StoredDocument = text ? JSON.parse(text) : {};
    if (typeof document !== 'object' || document === null || Array.isArray(document))
      throw new Error('Not a document');
    this.storageData = { ...document, ...JSON.parse(keyValueStore.getOwn?.(ENTRY_KEY) ?? '{}') };
    this.stored = document;
    this.secrets = {};
    this.areSecretsRead = !secretStore;
    await this.loadSecrets();
    return {};
  }

  /** Answers whether the tokens are known: a locked phone may keep them to itself. */
  async loadSecrets(): Promise<boolean> {
    if (this.areSecretsRead) return true;
    try {
      const text = await secretStore?.get(SECRETS_NAME);
      if (this.areSecretsRead) return true;
      this.secrets = { ...(text && JSON.parse(text)), ...this.secrets };
      this.areSecretsRead = true;
      for (const key of this.listClearSecrets()) this.setItem(key, this.getItem(key));
    } catch {
      // Whoever signs in anew meanwhile replaces them.
    }
    return this.areSecretsRead;
  }

  /** Documents of earlier versions hold the tokens in clear text. */
  private listClearSecrets(): string[] {
    return Object.keys(this.storageData).filter(key => this.isSecret(key));
  }
}
