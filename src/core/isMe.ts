import { isSameId } from './isSameId';
import { storage } from './storage';
import type { MembershipId } from './types';

/** Whether a record names the signed-in user, by his membership in the tenant. */
export const isMe = (userId?: MembershipId | string | null): boolean =>
  isSameId(userId, storage.loadTenant());
