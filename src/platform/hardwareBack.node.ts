import type { BackHandler, HardwareBack } from './hardwareBack';

const handlers: BackHandler[] = [];

export const hardwareBack: HardwareBack = {
  onBack(handler) {
    handlers.push(handler);
    return () => void handlers.splice(handlers.lastIndexOf(handler), 1);
  },
  exitApp: () => undefined,
};

/** Presses the phone's back button; answers whether a page consumed it. */
export const pressBack = (): boolean => [...handlers].reverse().some(handler => handler());
