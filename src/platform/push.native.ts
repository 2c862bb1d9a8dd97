import * as Notifications from 'expo-notifications';
import { followInbox, type Push, PushInbox } from './pushInbox';

const inbox = new PushInbox();

Notifications.addNotificationResponseReceivedListener(({ notification }) => {
  const { data, tenantId } = notification.request.content.data as {
    data?: string | object;
    tenantId?: string;
  };
  inbox.receive(typeof data === 'string' ? JSON.parse(data) : (data ?? null), tenantId ?? null);
});

export const push: Push = {
  ...followInbox(inbox),
  async getDeviceToken() {
    const { granted } = await Notifications.requestPermissionsAsync();
    return granted ? (await Notifications.getDevicePushTokenAsync()).data : null;
  },
};
