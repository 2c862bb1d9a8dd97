import type { ReactNode } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextProps,
  View,
  type ViewStyle,
} from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  style?: StyleProp<ViewStyle>;
  /** Opens what the card stands for. */
  onPress?(): void;
  children: ReactNode;
}

/** Words of a card that open it: the card itself holds other buttons, and so can't be one. */
export const CardTitle = ({ style, onPress, ...text }: TextProps) => {
  const { flex, ...look } = StyleSheet.flatten(style) ?? {};
  const label = <Text {...text} style={look} />;
  return onPress ? (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.title, { flex }, pressed && styles.pressed]}
      onPress={onPress}
    >
      {label}
    </Pressable>
  ) : (
    <View style={[styles.title, { flex }]}>{label}</View>
  );
};

/** Things that belong together, on white. */
export const Card = ({ style, onPress, children }: Props) =>
  onPress ? (
    // Not one element for those who listen to the screen: they could not reach its buttons.
    <Pressable
      accessible={false}
      tabIndex={-1}
      style={({ pressed }) => [styles.card, style, pressed && styles.pressed]}
      onPress={onPress}
    >
      {children}
    </Pressable>
  ) : (
    <View style={[styles.card, style]}>{children}</View>
  );

const styles = StyleSheet.create({
  card: {
    marginTop: 10,
    marginHorizontal: AppTheme.pageMargin,
    borderRadius: AppTheme.cardRadius,
    overflow: 'hidden',
    backgroundColor: AppTheme.cardColor,
  },
  title: { flexShrink: 1 },
  pressed: { opacity: 0.5 },
});
