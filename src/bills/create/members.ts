/*
 * Converts between Member and CopiedUser, which name the same person and unit differently, such as
 * name and userName; only these four fields are carried over, in either direction.
 */
import type { Id } from '@/core/billTypes';
import type { Member } from './createState';
import type { CopiedUser } from './Draft';

/** One person can belong to two units. */
export const toMemberKey = ({ deptId, userId }: { deptId: Id; userId: Id }): string => `${deptId}-${userId}`;

export const toMember = ({ userId, userName, deptId, deptName }: CopiedUser): Member => ({
  userId,
  name: userName,
  deptId,
  coperationName: deptName,
});

export const toCopiedUser = ({ userId, name, deptId, coperationName }: Member): CopiedUser => ({
  userId,
  userName: name,
  deptId,
  deptName: coperationName,
});
