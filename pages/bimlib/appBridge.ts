import type { BridgeMessage } from '@/viewer/bridge/BridgeMessage';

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
  callMessage?(action: string, data?: unknown): void;
  ReactNativeWebView?: { postMessage(text: string): void };
  load?(platformAddress: string): void;
  AppJSBridge?: object;
}

export const globals = window as unknown as PageGlobals;

// Where the app brings no sender of its own, its frame around this page listens.
globals.callMessage ??= (action, data = {}) => {
  const text = JSON.stringify({ action, data });
  if (globals.ReactNativeWebView) globals.ReactNativeWebView.postMessage(text);
  else window.parent.postMessage(text, window.location.origin);
};

export const tellApp = (action: BridgeMessage['action'], data?: unknown): void =>
  globals.modelEvent?.[action]?.(data);
