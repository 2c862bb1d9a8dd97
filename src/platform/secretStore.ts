/** The phone's secure store. A browser has none: `secretStore` is null there. */
export interface SecretStore {
  get(name: string): Promise<string | null>;
  set(name: string, text: string): Promise<void>;
}

export const secretStore: SecretStore | null = null as SecretStore | null;
