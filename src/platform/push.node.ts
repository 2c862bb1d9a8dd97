import { type Push, PushInbox } from './pushInbox';

export const inbox = new PushInbox();

export const push: Push = {
  addListener: handler => inbox.add(handler),
  removeListener: handler => inbox.remove(handler),
  firePushMessage: () => inbox.fire(),
  clearPushMessage: () => inbox.clear(),
  getDeviceToken: async () => 'device-token',
};
