import { BASE_URL } from '@/core/config';
import { hex_md5 } from '@/framework/digest';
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
  private haveSecretsChanged = false;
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
    this.haveSecretsChanged = true;
    this._saveStorageData();
  }

  /** Changes made in one go cost one write; writes reach the disk in their order. */
  _saveStorageData(): void {
    if (this.isWriting) return;
    this.isWriting = true;
    queueMicrotask(() => {
      this.isWriting = false;
      const text = JSON.stringify(this.storageData);
      const secrets = this.haveSecretsChanged && secretStore ? JSON.stringify(this.secrets) : null;
      this.haveSecretsChanged = false;
      this.lastWrite = this.lastWrite
        .then(() => (secrets ? secretStore?.set(SECRETS_NAME, secrets) : undefined))
        .then(() => keyValueStore.set(ENTRY_KEY, text))
        // Memory stays right, and the next change writes everything again.
        .catch(() => {
          this.haveSecretsChanged = true;
        });
    });
  }

  async _loadStorageData(): Promise<object> {
    const [text, secrets] = await Promise.all([keyValueStore.get(ENTRY_KEY), secretStore?.get(SECRETS_NAME)]);
    const document: StoredDocument = text ? JSON.parse(text) : {};
    if (typeof document !== 'object' || document === null || Array.isArray(document))
      throw new Error('Not a document');
    this.storageData = document;
    if (secrets) this.secrets = JSON.parse(secrets);
    this.moveSecretsOver();
    return {};
  }

  /** Documents of earlier versions hold the tokens in clear text. */
  private moveSecretsOver(): void {
    if (!secretStore) return;
    for (const key of Object.keys(this.storageData).filter(key => this.isSecret(key))) {
      this.secrets[key] ??= this.storageData[key];
      delete this.storageData[key];
      this.haveSecretsChanged = true;
    }
    if (this.haveSecretsChanged) this._saveStorageData();
  }
}
