/*
 * Waits for the promised text, then hands it to `expo-clipboard`.
 */
import { setStringAsync } from 'expo-clipboard';
import type { Clipboard } from './clipboard';

export const clipboard: Clipboard = {
  setText: async text => void (await setStringAsync(await text)),
};
