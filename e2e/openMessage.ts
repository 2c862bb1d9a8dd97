import type { Phone } from './phone';

interface About {
  messageType?: string;
  tenantId?: number;
  deptId?: number;
  targetType?: string;
  targetId?: number;
  link?: string;
}

/** The user taps a message about a bill, wherever he is in the app. */
export const openMessage = (phone: Phone, user: string, { tenantId = 9001, ...about }: About = {}) => {
  const link = '{"module":"inspection"}';
  const data = { messageId: 1, deptId: 1001, targetType: 'quality', targetId: 9001, link, ...about };
  return phone.control('push', { user, tenantId, data });
};
