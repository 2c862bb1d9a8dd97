declare global {
  interface Window {
    callMessage?(action: string, data?: unknown): void;
    ReactNativeWebView?: { postMessage(text: string): void };
  }
}

/** Where the app brings no sender of its own, its frame around this page listens. */
export const bringSender = (): void => {
  window.callMessage ??= (action, data = {}) => {
    const text = JSON.stringify({ action, data });
    if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(text);
    else window.parent.postMessage(text, window.location.origin);
  };
};
