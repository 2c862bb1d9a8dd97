import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { KLVActionSheet } from './KLVActionSheet';

interface ActionProps {
  text: string;
  onPress(): void;
}

const Action = ({ text, onPress }: ActionProps) => (
  <Pressable
    role="button"
    style={({ pressed }) => [styles.action, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Text style={styles.text}>{text}</Text>
  </Pressable>
);

/** Offers a few things to do; answers the position of the chosen one, or null. */
export const showActions = (texts: string[], cancel = '取消'): Promise<number | null> =>
  new Promise(resolve => {
    let chosen: number | null = null;
    const close = (index: number | null) => {
      chosen = index;
      KLVActionSheet.close(sheet);
    };
    const sheet = KLVActionSheet.show(
      <View>
        {texts.map((text, index) => (
          <Action key={text} text={text} onPress={() => close(index)} />
        ))}
        <View style={styles.gap} />
        <Action text={cancel} onPress={() => close(null)} />
      </View>,
      { onClosed: () => resolve(chosen) },
    );
  });

const styles = StyleSheet.create({
  action: {
    minHeight: 54,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.cardColor,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: AppTheme.lineColor,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
  text: { fontSize: 17, color: AppTheme.textColor },
  gap: { height: 8, backgroundColor: AppTheme.pageColor },
});
