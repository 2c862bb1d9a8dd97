/*
 * Adds a member to a list or takes him out, matching by userId and leaving the given array
 * unchanged.
 */
import type { MarkupMember } from '@/api/markups';

export const isAmong = (users: MarkupMember[], { userId }: MarkupMember): boolean =>
  users.some(user => user.userId === userId);

export const toggleUser = (users: MarkupMember[], user: MarkupMember): MarkupMember[] =>
  isAmong(users, user) ? users.filter(({ userId }) => userId !== user.userId) : [...users, user];
