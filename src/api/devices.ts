import { sendJSON } from './sendJSON';

/** From now on the phone gets the messages of the signed-in user. */
export const notificationsDevices = (deviceToken: string, deviceType: string) =>
  sendJSON('POST', '/notification/notifications/devices', { deviceToken, deviceType });
