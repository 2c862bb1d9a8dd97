/*
 * Draws one member of the picker as a checkbox row with name and phone. The row keeps no state:
 * `isChosen` sets both the icon and `aria-checked`, and a tap only calls `onPress`. The owner has
 * to change the choice and pass it back, or the row looks as before.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { linesFor } from '@/framework/linesFor';
import { Icon } from '../icons/icons';
import { CardRow } from '../rows/CardRow';
import type { PickedUser } from './memberLists';

interface Props {
  user: Pick<PickedUser, 'name' | 'phone'>;
  isChosen: boolean;
  onPress(): void;
}

export const UserRow = ({ user, isChosen, onPress }: Props) => (
  <CardRow
    role="checkbox"
    aria-checked={isChosen}
    accessibilityLabel={user.name}
    style={styles.row}
    onPress={onPress}
  >
    <Icon name={isChosen ? 'icon_model_blue_btn_selected' : 'icon_downloading_unselected_gray'} size={22} />
    <View style={styles.avatar}>
      <Icon name="icon_mine_default_header" size={26} />
    </View>
    <Text numberOfLines={linesFor(2)} style={styles.name}>
      {user.name}
    </Text>
    <Text style={styles.phone}>{user.phone}</Text>
  </CardRow>
);

/**
 * The avatar's radius of 18 is half its side of 36, which makes a circle; change them together.
 */
const styles = StyleSheet.create({
  row: { minHeight: 60, paddingHorizontal: 12, gap: 10, paddingVertical: 0 },
  avatar: {
    width: 36,
    height: 36,
    borderRadius: 18,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.placeholderColor,
  },
  name: { flex: 1, fontSize: 16, color: AppTheme.textColor },
  phone: { fontSize: 14, color: AppTheme.thirdTextColor },
});
