/*
 * Clears cookies through React Native's networking module, and does nothing where that is absent.
 */
import { TurboModuleRegistry } from 'react-native';

interface Networking {
  clearCookies(done: (hasCleared: boolean) => void): void;
}

export const clearCookies = (): void =>
  (TurboModuleRegistry.get('Networking') as Networking | null)?.clearCookies(() => undefined);
