import { StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ActionModal } from '@/ui/overlays/ActionModal';

/** A link was made that nobody has seen: where it can't be copied, its user does that by hand. */
export const showText = (text: string): void =>
  ActionModal.alertView(
    '复制失败，请长按文字复制',
    <Text selectable style={styles.text}>
      {text}
    </Text>,
  );

const styles = StyleSheet.create({
  text: { fontSize: 15, lineHeight: 23, color: AppTheme.secondTextColor, userSelect: 'text' },
});
