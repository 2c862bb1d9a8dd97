import { Pressable, StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '@/ui/icons';

interface Props {
  icon: IconName;
  label: string;
  onPress(): void;
}

/** A button on a home page's coloured head. */
export const HeadButton = ({ icon, label, onPress }: Props) => (
  <Pressable role="button" accessibilityLabel={label} style={styles.button} onPress={() => onPress()}>
    <Icon name={icon} size={26} color="#FFFFFF" />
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
