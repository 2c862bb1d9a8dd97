interface PageGlobals {
  callMessage?(action: string, data?: unknown): void;
  ReactNativeWebView?: { postMessage(text: string): void };
}

/** Where the app brings no sender of its own, its frame around this page listens. */
export const bringSender = (): void => {
  const globals = window as PageGlobals;
  globals.callMessage ??= (action, data = {}) => {
    const text = JSON.stringify({ action, data });
    if (globals.ReactNativeWebView) globals.ReactNativeWebView.postMessage(text);
    else window.parent.postMessage(text, window.location.origin);
  };
};
