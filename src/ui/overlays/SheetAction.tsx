import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  text: string;
  onPress(): void;
}

/** A wide row of a sheet that does something at once. */
export const SheetAction = ({ text, onPress }: Props) => (
  <Pressable
    role="button"
    style={({ pressed }) => [styles.action, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Text style={styles.text}>{text}</Text>
  </Pressable>
);

/** The way out, at the foot of a sheet: in reach of the thumb. */
export const SheetCancel = ({ text = '取消', onPress }: Partial<Props> & Pick<Props, 'onPress'>) => (
  <View style={styles.cancel}>
    <SheetAction text={text} onPress={onPress} />
  </View>
);

const styles = StyleSheet.create({
  action: {
    minHeight: 54,
    paddingVertical: 8,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.cardColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
  text: { fontSize: 17, color: AppTheme.textColor },
  cancel: { paddingTop: 8, backgroundColor: AppTheme.pageColor },
});
