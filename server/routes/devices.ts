import { type Router, requireFields } from '../routing';

/** A phone belongs to whoever registered it last, or it would show one user's messages to another. */
export const deviceRoutes = ({ post }: Router): void => {
  post('/notification/notifications/devices', ({ body, records, caller }) => {
    requireFields(body, 'deviceToken', 'deviceType');
    const { deviceToken, deviceType } = body;
    const devices = records.of('devices');
    const known = devices.list().find(device => device.deviceToken === deviceToken);
    if (known) devices.update(known.id, { deviceType, accountId: caller.accountId });
    else devices.insert({ deviceToken, deviceType, accountId: caller.accountId });
    return { message: 'success' };
  });
};
