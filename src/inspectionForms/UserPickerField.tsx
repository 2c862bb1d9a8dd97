/*
 * Shows the chosen people as tags that can be removed, with a way to add more through
 * UserListPage. The list belongs to the parent: both removing and picking hand a complete new list
 * to onUserChange, and nothing is kept here.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { CheckUser } from '@/core/inspectionFormTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { REQUIRED, RequiredStarLabel } from '@/ui/rows/RequiredStarLabel';
import { TagListEditor } from '@/ui/rows/TagListEditor';
import type { UserPickerRequest } from '@/ui/userPicker/UserListView';

interface Props {
  navigation: Navigation;
  users: CheckUser[];
  onUserChange(users: CheckUser[]): void;
}

/** Who took part in the check: the user himself at first, and whoever of the tenant's own unit he adds. */
export const UserPickerField = ({ navigation, users, onUserChange }: Props) => {
  // The picker gets copies, so whatever it does to them leaves the parent's objects alone.
  const add = () => {
    const item: UserPickerRequest = {
      title: '检查人',
      userTypes: ['NBDW'],
      selectedUsers: users.map(user => ({ ...user })),
      // What was picked replaces the list and is not added to it: with A and B chosen, an answer
      // of B and C drops A. Only the id and the name are kept, and a missing name becomes an empty
      // string.
      onUserSelected: picked =>
        onUserChange(picked.map(({ userId, userName = '' }) => ({ userId, userName }))),
    };
    storage.pushNext(navigation, 'UserListPage', { item });
  };
  const row = (
    <View style={styles.row}>
      <Text style={styles.title}>检查人</Text>
      <View style={styles.users}>
        {users.length === 0 && <Text style={styles.hint}>{REQUIRED}</Text>}
        <TagListEditor
          dataList={users}
          getText={({ userName }) => userName}
          onDelete={({ userId }) => onUserChange(users.filter(user => user.userId !== userId))}
          addItem={add}
        />
      </View>
    </View>
  );
  // The same test drives the mark here and the hint in the row, so they appear and vanish
  // together.
  return <RequiredStarLabel isMissing={users.length === 0} childView={row} />;
};

const styles = StyleSheet.create({
  row: { paddingVertical: 6, paddingLeft: AppTheme.pageMargin, flexDirection: 'row', gap: 12 },
  title: { fontSize: 16, lineHeight: AppTheme.touchSize, color: AppTheme.textColor },
  users: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  hint: { fontSize: 15, color: AppTheme.thirdTextColor },
});
