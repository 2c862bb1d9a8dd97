/*
 * Draws a bar with a hairline on top and a close icon in its middle; a tap anywhere on it calls
 * `onPress`, and closing the sheet is left to the caller.
 */
import { Pressable, StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';

/** Ends a sheet of actions. */
export const SheetCloseBar = ({ onPress }: { onPress(): void }) => (
  <Pressable role="button" accessibilityLabel="关闭" style={styles.bar} onPress={onPress}>
    <Icon name="icon_model_tree_close" size={20} />
  </Pressable>
);

const styles = StyleSheet.create({
  bar: {
    height: 48,
    justifyContent: 'center',
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: AppTheme.lineColor,
  },
});
