/*
 * Shows the users who get a copy of the bill as tags, below a row that opens the user picker. The
 * list belongs to the parent: a new selection and a removed tag both reach it as a whole list
 * through onChange.
 */
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { TagListEditor } from '@/ui/rows/TagListEditor';
import type { UserPickerRequest } from '@/ui/userPicker/UserListView';
import type { Application } from './application';

type Users = Application['notificationUsers'];

interface Props {
  navigation: Navigation;
  users: Users;
  onChange(users: Users): void;
}

/** Who is told of the bill besides those who act on it. */
export const FacilityNotifyUsersRow = ({ navigation, users, onChange }: Props) => {
  const choose = () => {
    // The current users go along as the selection. What the picker returns is passed on as it is,
    // so it replaces the list and is not added to it.
    const item: UserPickerRequest = {
      title: '抄送',
      userTypes: ['SGDW', 'JLDW', 'NBDW'],
      section: true,
      selectedUsers: users as UserPickerRequest['selectedUsers'],
      onUserSelected: onChange,
    };
    storage.pushNext(navigation, 'UserListPage', { item });
  };
  // Deleting compares by identity, not by userId, so onDelete has to hand back the object that
  // came from dataList.
  return (
    <View>
      <KLVListRow.Item title="抄送" onPress={choose} />
      <TagListEditor
        style={styles.tags}
        dataList={users}
        getText={({ name = '' }) => name}
        onDelete={deleted => onChange(users.filter(user => user !== deleted))}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  tags: { paddingHorizontal: AppTheme.pageMargin, paddingBottom: 10 },
});
