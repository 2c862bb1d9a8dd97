/*
 * Wraps the shared status button with a fixed label, white on a ground derived from the closed
 * colour, and hands the tap straight to the caller.
 */
import { StyleSheet } from 'react-native';
import { AppTheme, readable } from '@/framework/AppTheme';
import { StatusActionButton } from '@/ui/buttons/StatusActionButton';

/** Ends a step, on its card. */
export const CompleteButton = ({ onPress }: { onPress(): void }) => (
  <StatusActionButton noShadow text="任务完成" color="#FFFFFF" style={styles.button} onClick={onPress} />
);

const styles = StyleSheet.create({ button: { height: 32, backgroundColor: readable(AppTheme.closedColor) } });
