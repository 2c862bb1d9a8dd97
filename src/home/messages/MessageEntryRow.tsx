/*
 * A pressable row with the icon of a kind, its title and an arrow. It passes the count without
 * isDot, so MessageIcon uses its layout for a number rather than the small dot.
 */
import { StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '@/ui/icons/icons';
import { CardRow } from '@/ui/rows/CardRow';
import { MessageIcon } from './MessageIcon';

interface Props {
  icon: IconName;
  title: string;
  count: number;
  onPress(): void;
}

/** Leads to one kind of messages. */
export const MessageEntryRow = ({ icon, title, count, onPress }: Props) => (
  <CardRow style={styles.card} onPress={onPress}>
    <MessageIcon name={icon} count={count} />
    <Text style={styles.title}>{title}</Text>
    <Icon name="icon_arrow_right_gray" size={16} />
  </CardRow>
);

/**
 * The title fills the space between, which pushes the arrow to the right edge.
 */
const styles = StyleSheet.create({
  card: { marginBottom: 0, minHeight: 76, marginTop: 10, gap: 16, paddingVertical: 0 },
  title: { flex: 1, fontSize: 16, color: AppTheme.textColor },
});
