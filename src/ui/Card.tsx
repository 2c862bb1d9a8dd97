import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  style?: StyleProp<ViewStyle>;
  /** Opens what the card stands for. */
  onPress?(): void;
  children: ReactNode;
}

/** Things that belong together, on white. */
export const Card = ({ style, onPress, children }: Props) =>
  onPress ? (
    // Not one element for those who listen to the screen: they could not reach its buttons.
    <Pressable
      accessible={false}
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
  pressed: { opacity: 0.5 },
});
