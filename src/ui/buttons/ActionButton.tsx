/*
 * Draws a button whose ground follows press and disabled state, the latter winning. The caller's
 * style stands before the box's own values, so it can add to them, flex for instance, but not
 * replace the minimum height, margins or background.
 */
import { Pressable, type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  text: string;
  onPress(): void;
  isDisabled?(): boolean;
  style?: StyleProp<ViewStyle>;
}

/** The wide button that completes a form. */
export const ActionButton = ({ text, onPress, isDisabled, style }: Props) => {
  // Asked anew at each render and not in between, so the parent must render again when the answer
  // changes.
  const disabled = isDisabled?.() ?? false;
  return (
    <Pressable
      role="button"
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        style,
        styles.box,
        { backgroundColor: pressed ? AppTheme.btnPressedColor : AppTheme.btnPrimaryColor },
        disabled && styles.disabled,
      ]}
    >
      <Text style={[styles.label, disabled && styles.waiting]}>{text}</Text>
    </Pressable>
  );
};

const styles = StyleSheet.create({
  box: {
    minHeight: 46,
    marginVertical: 8,
    marginHorizontal: 0,
    paddingHorizontal: 16,
    borderRadius: AppTheme.buttonRadius,
    justifyContent: 'center',
    alignItems: 'center',
  },
  disabled: { backgroundColor: AppTheme.waitingColor },
  label: { fontSize: 17, color: '#FFFFFF', textAlign: 'center' },
  waiting: { color: AppTheme.textColor },
});
