import * as Notifications from 'expo-notifications';
import { followInbox, type Push, PushInbox } from './pushInbox';

const inbox = new PushInbox();

interface Fields {
  data?: string | object;
  tenantId?: string;
}

/** Where Apple's service is used directly, the fields lie beside the message's content. */
const fieldsOf = ({ content, trigger }: Notifications.NotificationRequest): Fields =>
  content.data ?? (trigger as { payload?: Fields } | null)?.payload ?? {};

let lastOpened = '';

const open = ({ notification: { request } }: Notifications.NotificationResponse) => {
  // The message that started the app can be told twice.
  if (request.identifier === lastOpened) return;
  lastOpened = request.identifier;
  const { data, tenantId } = fieldsOf(request);
  inbox.receive(typeof data === 'string' ? JSON.parse(data) : (data ?? null), tenantId ?? null);
};

Notifications.addNotificationResponseReceivedListener(open);
// Android tells the one that started the app before anybody can listen.
const first = Notifications.getLastNotificationResponse();
if (first) open(first);

export const push: Push = {
  ...followInbox(inbox),
  async getDeviceToken() {
    const { granted } = await Notifications.requestPermissionsAsync();
    if (!granted) return null;
    // Phones without the maker's push service have none to give.
    const token = await Notifications.getDevicePushTokenAsync().catch(() => null);
    return token?.data ?? null;
  },
  stop() {
    Notifications.unregisterForNotificationsAsync().catch(() => undefined);
  },
};
