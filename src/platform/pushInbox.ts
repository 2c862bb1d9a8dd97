// biome-ignore lint/suspicious/noExplicitAny: the server decides what a message carries.
export type PushData = Record<string, any>;
export type PushHandler = (data: PushData | null, tenantId: string | number | null) => void;

export interface Push {
  addListener(handler: PushHandler): void;
  removeListener(handler: PushHandler): void;
  /** Delivers the message that opened the app, if there is one. */
  firePushMessage(): void;
  clearPushMessage(): void;
  getDeviceToken(): Promise<string | null>;
  /** Until a token is asked for again this device gets no messages. */
  stop(): void;
}

/** Keeps the last message until somebody has taken it. */
export class PushInbox {
  private handlers = new Set<PushHandler>();
  private pending: { data: PushData | null; tenantId: string | number | null } | null = null;

  receive(data: PushData | null, tenantId: string | number | null): void {
    this.pending = { data, tenantId };
    this.fire();
  }

  fire(): void {
    if (this.pending)
      for (const handler of [...this.handlers])
        handler(this.pending?.data ?? null, this.pending?.tenantId ?? null);
  }

  clear(): void {
    this.pending = null;
  }

  add(handler: PushHandler): void {
    this.handlers.add(handler);
  }

  remove(handler: PushHandler): void {
    this.handlers.delete(handler);
  }
}

export const followInbox = (inbox: PushInbox): Omit<Push, 'getDeviceToken' | 'stop'> => ({
  addListener: handler => inbox.add(handler),
  removeListener: handler => inbox.remove(handler),
  firePushMessage: () => inbox.fire(),
  clearPushMessage: () => inbox.clear(),
});
