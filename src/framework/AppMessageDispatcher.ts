/*
 * Hands a text on to two receivers: the store, whose slice keeps the latest message, and a
 * handler. `subscribe` sets both; until then a message is dropped and not queued. A later
 * `subscribe` replaces both.
 */
import type { Reducer, Store } from 'redux';

export interface AppMessage {
  text: string;
  tag?: string;
}

const MESSAGE = 'APP_MESSAGE';
let connectedStore: Store | null = null;
let handleMessage: (message: AppMessage) => void = () => undefined;

const appMessage: Reducer<AppMessage | null> = (state = null, action) =>
  action.type === MESSAGE ? (action as unknown as { message: AppMessage }).message : state;

/** Messages for the user, from code that shows nothing itself. */
export const AppMessageDispatcher = {
  reducer: { appMessage },
  subscribe(store: Store, handler: (message: AppMessage) => void): void {
    connectedStore = store;
    handleMessage = handler;
  },
  dispatch(text: string, tag?: string): void {
    const message = { text, tag };
    // The store comes first, so a handler that reads it already finds this message there.
    connectedStore?.dispatch({ type: MESSAGE, message });
    handleMessage(message);
  },
};
