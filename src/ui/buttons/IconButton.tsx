import type { ComponentProps } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '../icons/icons';

interface Props extends Pick<ComponentProps<typeof Icon>, 'size' | 'color'> {
  icon: IconName;
  /** What it does, for those who listen to the screen. */
  label: string;
  style?: StyleProp<ViewStyle>;
  onPress(): void;
}

/** A picture to tap, with room for a thumb in a glove. */
export const IconButton = ({ icon, size, color, label, style, onPress }: Props) => (
  <Pressable
    role="button"
    accessibilityLabel={label}
    style={[styles.button, style]}
    onPress={() => onPress()}
  >
    <Icon name={icon} size={size} color={color} />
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
