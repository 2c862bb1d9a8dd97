import { StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { type IconName, ModuleIcon } from '@/ui/icons/icons';
import { Badge } from '@/ui/states/Badge';

interface Props {
  name: IconName;
  count: number;
  /** Says only that there is something unread. */
  isDot?: boolean;
}

/** A kind of messages, with what is unread at the corner. */
export const MessageIcon = ({ name, count, isDot }: Props) => (
  <View>
    <ModuleIcon name={name} size={44} />
    <Badge count={count} isDot={isDot} style={[styles.badge, isDot ? styles.dot : styles.number]} />
  </View>
);

const styles = StyleSheet.create({
  badge: { position: 'absolute', borderWidth: 1.5, borderColor: AppTheme.cardColor },
  dot: { top: -3, right: -3, width: 11, height: 11, borderRadius: 6 },
  // From the middle of the corner to the right, so that "99+" hides nothing of the picture.
  number: { top: -8, left: 32, height: 20, borderRadius: 10 },
});
