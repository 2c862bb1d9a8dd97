export type OperatingSystem = 'android' | 'ios' | 'web';

/** What the app runs as. A browser can play the phone, so that every phone branch can be tried there. */
export const platform: { os: OperatingSystem } = {
  os: process.env.EXPO_PUBLIC_SHELL === 'web' ? 'web' : 'android',
};
