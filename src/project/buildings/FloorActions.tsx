/*
 * Draws a bar of three buttons for deleting and for moving up or down. The caller decides what is
 * possible by passing a handler or leaving it out; a button without one is disabled and greyed, so
 * the bar needs no rules of its own about floors.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '@/ui/icons/icons';

interface Props {
  /** Without a handler there is nothing to do. */
  onDelete?(): void;
  onUp?(): void;
  onDown?(): void;
}

/** What can be done with the chosen floors. */
export const FloorActions = ({ onDelete, onUp, onDown }: Props) => {
  // The text also serves as the React key, so no two entries may share one.
  const actions: [text: string, icon: IconName, onPress?: () => void][] = [
    ['删除', 'icon_bottom_delete', onDelete],
    ['上移', 'icon_floor_up', onUp],
    ['下移', 'icon_floor_down', onDown],
  ];
  // One test on the handler governs the press, the icon's colour and the text's colour, which
  // keeps them in step. The greyed style stands last in its list because later styles win.
  return (
    <View style={styles.bar}>
      {actions.map(([text, icon, onPress]) => (
        <Pressable
          key={text}
          role="button"
          disabled={!onPress}
          style={({ pressed }) => [styles.action, pressed && { backgroundColor: AppTheme.pageColor }]}
          onPress={onPress}
        >
          <Icon name={icon} size={22} color={onPress ? undefined : AppTheme.placeholderColor} />
          <Text style={[styles.text, !onPress && styles.off]}>{text}</Text>
        </Pressable>
      ))}
    </View>
  );
};

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    backgroundColor: AppTheme.cardColor,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  action: { flex: 1, minHeight: 60, justifyContent: 'center', alignItems: 'center', gap: 4 },
  text: { fontSize: 13, color: AppTheme.textColor },
  off: { color: AppTheme.placeholderColor },
});
