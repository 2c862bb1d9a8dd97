import * as SecureStore from 'expo-secure-store';
import type { SecretStore } from './secretStore';

// Some phones refuse entries above 2048 bytes, and a token can be longer than that.
const CHUNK = 600;

/** Work goes on in the background, where the phone may be locked. */
const OPTIONS = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK };

const chunkName = (name: string, index: number) => `${name}.${index}`;

export const secretStore: SecretStore | null = {
  async get(name) {
    const count = Number(await SecureStore.getItemAsync(name));
    if (!count) return null;
    const chunks = await Promise.all(
      Array.from({ length: count }, (_, index) => SecureStore.getItemAsync(chunkName(name, index))),
    );
    return chunks.some(chunk => chunk === null) ? null : chunks.join('');
  },
  async set(name, text) {
    const chunks = text.match(new RegExp(`[\\s\\S]{1,${CHUNK}}`, 'g')) ?? [];
    for (const [index, chunk] of chunks.entries())
      await SecureStore.setItemAsync(chunkName(name, index), chunk, OPTIONS);
    await SecureStore.setItemAsync(name, String(chunks.length), OPTIONS);
  },
};
