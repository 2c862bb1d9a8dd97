import { Pressable, StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '@/ui/icons';

interface Props {
  icon: IconName;
  label: string;
  onPress(): void;
}

/** A mark in a row that does something else than the row. */
export const SmallButton = ({ icon, label, onPress }: Props) => (
  <Pressable role="button" accessibilityLabel={label} style={styles.button} onPress={onPress}>
    <Icon name={icon} size={18} color={AppTheme.imageTintColor} />
  </Pressable>
);

const styles = StyleSheet.create({
  button: {
    width: AppTheme.touchSize,
    height: AppTheme.touchSize,
    justifyContent: 'center',
    alignItems: 'center',
  },
});
