/*
 * Shows a row that opens the choice of people to copy in, their names as tags that can be removed,
 * and a hint below. It keeps no list of its own: presses and deletions go to the caller, which has
 * to pass the changed keys back in.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { TagListEditor } from '@/ui/rows/TagListEditor';
import type { ChooseUserState } from './createState';

interface Props extends Pick<ChooseUserState, 'users' | 'notificationUsers'> {
  onPress(): void;
  /**
   * Told the key of the tag, as it stands in `notificationUsers`. A key that `users` does not hold
   * gets an empty text.
   */
  onDelete(key: string): void;
}

/** Who is told of the bill's progress. */
export const NotifyUsersRow = ({ users, notificationUsers, onPress, onDelete }: Props) => (
  <>
    <KLVListRow.Item title="抄送" onPress={onPress} />
    <TagListEditor
      style={styles.tags}
      dataList={notificationUsers}
      getText={key => users[key]?.name ?? ''}
      onDelete={onDelete}
    />
    <View style={styles.hint}>
      <Icon name="icon_notice" size={16} />
      <Text style={styles.text}>单据当前及后续进展情况将以消息的形式通知给抄送者</Text>
    </View>
  </>
);

const styles = StyleSheet.create({
  tags: { paddingHorizontal: AppTheme.pageMargin, paddingBottom: 8 },
  hint: {
    paddingHorizontal: AppTheme.pageMargin,
    paddingBottom: 12,
    flexDirection: 'row',
    gap: 6,
  },
  text: { flex: 1, fontSize: 12, lineHeight: 18, color: AppTheme.thirdTextColor },
});
