import { Pressable, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '@/ui/icons';
import { MessageIcon } from './MessageIcon';

interface Props {
  icon: IconName;
  title: string;
  count: number;
  onPress(): void;
}

/** Leads to one kind of messages. */
export const MessageEntryRow = ({ icon, title, count, onPress }: Props) => (
  <Pressable
    role="button"
    style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    onPress={onPress}
  >
    <MessageIcon name={icon} count={count} />
    <Text style={styles.title}>{title}</Text>
    <Icon name="icon_arrow_right_gray" size={16} />
  </Pressable>
);

const styles = StyleSheet.create({
  card: {
    minHeight: 76,
    marginTop: 10,
    marginHorizontal: AppTheme.pageMargin,
    paddingHorizontal: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { opacity: 0.6 },
  title: { flex: 1, fontSize: 16, color: AppTheme.textColor },
});
