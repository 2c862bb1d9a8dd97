import { requestJSON } from '@/core/http';

/** From now on the phone gets the messages of the signed-in user. */
export const notificationsDevices = (deviceToken: string, deviceType: string) =>
  requestJSON('/notification/notifications/devices', {
    method: 'POST',
    body: JSON.stringify({ deviceToken, deviceType }),
  });
