import * as Notifications from 'expo-notifications';
import { keyValueStore } from './keyValueStore';
import { followInbox, type Push, PushInbox } from './pushInbox';

const inbox = new PushInbox();

// Without an answer to this nothing shows of a message that comes while the app is open.
Notifications.setNotificationHandler({
  handleNotification: async () => ({
    shouldShowBanner: true,
    shouldShowList: true,
    // Android shows no banner for a silent one.
    shouldPlaySound: true,
    shouldSetBadge: false,
  }),
});

interface Fields {
  data?: string | object;
  tenantId?: string;
}

/** Where Apple's service is used directly, the fields lie beside the message's content. */
const fieldsOf = ({ content, trigger }: Notifications.NotificationRequest): Fields =>
  content.data ?? (trigger as { payload?: Fields } | null)?.payload ?? {};

const OPENED = 'openedMessages';
const MOST_OPENED = 50;

/** The message that started the app is told twice, and again by each start of the same page that Android had ended. */
const opened: Promise<string[]> = keyValueStore.get(OPENED).then(
  text => JSON.parse(text ?? '[]'),
  () => [],
);

const open = async ({ notification: { request, date } }: Notifications.NotificationResponse) => {
  // A message that replaces an older one takes over its identifier.
  const message = `${request.identifier} ${date}`;
  const known = await opened;
  if (known.includes(message)) return;
  known.unshift(message);
  keyValueStore.set(OPENED, JSON.stringify(known.slice(0, MOST_OPENED))).catch(() => undefined);
  const { data, tenantId } = fieldsOf(request);
  inbox.receive(typeof data === 'string' ? JSON.parse(data) : (data ?? null), tenantId ?? null);
};

Notifications.addNotificationResponseReceivedListener(open);
// Android tells the one that started the app before anybody can listen.
const first = Notifications.getLastNotificationResponse();
if (first) open(first);

let stopped: Promise<unknown> = Promise.resolve();
let isAsked = false;

export const push: Push = {
  ...followInbox(inbox),
  async getDeviceToken() {
    // Once in a run: whoever has refused must not be asked again whenever the signal comes back.
    const { getPermissionsAsync, requestPermissionsAsync } = Notifications;
    const { granted } = await (isAsked ? getPermissionsAsync : requestPermissionsAsync)();
    isAsked = true;
    if (!granted) return null;
    // Until then Android hands out the token that it is giving up.
    await stopped;
    // Phones without the maker's push service have none to give.
    const token = await Notifications.getDevicePushTokenAsync().catch(() => null);
    return token?.data ?? null;
  },
  stop() {
    stopped = Notifications.unregisterForNotificationsAsync().catch(() => undefined);
  },
};
