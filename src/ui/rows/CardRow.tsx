/*
 * Wraps its children in one pressable card. The handler decides how it behaves: without `onPress`
 * the Pressable is disabled and gets no role, whatever role the caller asked for.
 */
import type { ReactNode } from 'react';
import { Pressable, type PressableProps, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props
  extends Pick<PressableProps, 'role' | 'aria-checked' | 'aria-selected' | 'accessibilityLabel'> {
  style?: StyleProp<ViewStyle>;
  /** Without it the row only informs. */
  onPress?(): void;
  children: ReactNode;
}

/** An entry that stands on a card of its own, and is one single button. */
export const CardRow = ({ role = 'button', style, onPress, children, ...state }: Props) => (
  <Pressable
    {...state}
    role={onPress && role}
    disabled={!onPress}
    style={({ pressed }) => [styles.row, style, pressed && styles.pressed]}
    onPress={onPress}
  >
    {children}
  </Pressable>
);

/**
 * `pressed` comes last in the row's style list, so its background wins over one from the caller's
 * `style` for as long as the press lasts.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: AppTheme.rowHeight,
    marginBottom: 8,
    marginHorizontal: AppTheme.pageMargin,
    paddingVertical: 10,
    paddingHorizontal: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { backgroundColor: AppTheme.lineColor },
});
