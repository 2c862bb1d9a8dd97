import type { BridgeMessage } from '@/viewer/bridge/BridgeMessage';
import { bringSender } from '../shared/bringSender';

/** What the app sets in the page before it calls `load`. */
interface AppSettings {
  viewToken?: string;
  env?: 'online' | 'offline';
  /** A tap on an element also marks the very point. */
  processTouch?: boolean;
  /** Shows this drawing view of the model instead of the model. */
  viewId?: number;
}

interface PageGlobals extends AppSettings {
  modelEvent?: Record<string, ((data?: unknown) => void) | undefined>;
  load?(platformAddress: string): void;
  AppJSBridge?: object;
}

export const globals = window as unknown as PageGlobals;

bringSender();

export const tellApp = (action: BridgeMessage['action'], data?: unknown): void =>
  globals.modelEvent?.[action]?.(data);
