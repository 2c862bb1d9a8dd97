/*
 * Offers push with a fixed token; messages come through the exported `inbox`.
 */
import { followInbox, type Push, PushInbox } from './pushInbox';

export const inbox = new PushInbox();

export const push: Push = {
  ...followInbox(inbox),
  getDeviceToken: async () => 'device-token',
  stop: () => undefined,
};
