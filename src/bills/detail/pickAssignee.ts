/*
 * Builds a request for the user picker and pushes `UserListPage` with it. Nothing is returned,
 * since the choice arrives later through `onPick`.
 */
import type { Id, InspectionInfo } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { PickedUser } from '@/ui/userPicker/memberLists';
import type { UserPickerRequest } from '@/ui/userPicker/UserListView';

/** Offers whoever of the responsible unit does not have the rectification yet. */
export const pickAssignee = (
  navigation: Navigation,
  { assignmentUsers, constructionCompanyId, responsibleUserId }: InspectionInfo,
  onPick: (user: Partial<PickedUser>) => void,
): void => {
  // Entries without a name are dropped here, so their ids do not reach `selectedUsers`.
  const assigned = (assignmentUsers ?? []).filter(({ userNameTo }) => userNameTo);
  const item: UserPickerRequest = {
    userTypes: ['SGDW'],
    single: true,
    selectedUsers: [...assigned.map(({ userIdTo }) => userIdTo), storage.loadTenant()].map(userId => ({
      userId,
    })),
    filter: ({ userId, deptId }: { userId: Id; deptId?: Id }) =>
      isSameId(deptId, constructionCompanyId as Id) && !isSameId(userId, responsibleUserId as Id),
    // Confirming with nobody selected hands `onPick` an empty object, so the callback has to cope
    // with a missing `userId`.
    onUserSelected: ([user = {}]) => onPick(user),
  };
  storage.pushNext(navigation, 'UserListPage', { item });
};
