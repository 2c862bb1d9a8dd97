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

  private home(key: string): StoredDocument {
    if (!secretStore || !this.isSecret(key)) return this.storageData;
    this.haveSecretsChanged = true;
    return this.secrets;
  }

  setItem(key: string, value: StoredValue, save = true): void {
    this.home(key)[key] = value;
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
    queueMicrotask(() => {
      this.isWriting = false;
      this.lastWrite = this.lastWrite
        .then(() => this.write())
        .then(
          () => this.noteWrite(true),
          () => this.noteWrite(false),
        );
    });
  }

  /** Memory stays right after a failure, and the next change writes everything again; until then a restart loses it. */
  private noteWrite(isWritten: boolean): void {
    if (!isWritten && !this.isDiskFull)
      Toast.whenUncovered(() => Toast.info('存储空间不足，请清理后重试', 3));
    this.isDiskFull = !isWritten;
  }

  private async write(): Promise<void> {
    if (this.haveSecretsChanged) await this.writeSecrets();
    if (this.isDocumentRead) await keyValueStore.set(ENTRY_KEY, JSON.stringify(this.storageData));
  }

  private async writeSecrets(): Promise<void> {
    await this.loadSecrets();
    this.haveSecretsChanged = false;
    try {
      await secretStore?.set(SECRETS_NAME, JSON.stringify(this.secrets));
      if (secretStore) for (const key of this.listClearSecrets()) delete this.storageData[key];
    } catch {
      this.haveSecretsChanged = true;
    }
  }

  async _loadStorageData(): Promise<object> {
    // Nothing is written over a document that could not be read.
    this.isDocumentRead = false;
    const text = await keyValueStore.get(ENTRY_KEY);
    this.isDocumentRead = true;
    const document: StoredDocument = text ? JSON.parse(text) : {};
    if (typeof document !== 'object' || document === null || Array.isArray(document))
      throw new Error('Not a document');
    this.storageData = document;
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
