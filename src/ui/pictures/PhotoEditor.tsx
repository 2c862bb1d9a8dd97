/*
 * Puts one picture on a black page with two buttons below it: one calls `close`, the other hands
 * the same address back through `useImage`. It keeps no state and doesn't go away by itself after
 * either press, so its owner has to remove it.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { AppTheme } from '@/framework/AppTheme';
import { PictureView } from './PictureView';

interface Props {
  /**
   * Has to stay the same while the editor is mounted: `PictureView` reads its sources once,
   * whereas the button hands over the latest address.
   */
  url: string;
  close(): void;
  useImage(url: string): void;
}

const Action = ({ text, onPress }: { text: string; onPress(): void }) => (
  <Pressable role="button" style={styles.action} onPress={onPress}>
    <Text style={styles.text}>{text}</Text>
  </Pressable>
);

/** Shows a picture before it is used. */
export const PhotoEditor = ({ url, close, useImage: accept }: Props) => (
  <SafeAreaInsetsContext.Consumer>
    {insets => (
      <View style={[styles.page, { paddingTop: insets?.top ?? 0, paddingBottom: insets?.bottom ?? 0 }]}>
        <PictureView sources={[url]} resizeMode="contain" style={styles.picture} />
        <View style={styles.bar}>
          <Action text="取消" onPress={close} />
          <Action text="使用" onPress={() => accept(url)} />
        </View>
      </View>
    )}
  </SafeAreaInsetsContext.Consumer>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#000000' },
  picture: { flex: 1 },
  bar: { flexDirection: 'row', justifyContent: 'space-between' },
  action: { minHeight: AppTheme.rowHeight, paddingHorizontal: 20, justifyContent: 'center' },
  text: { fontSize: 17, color: '#FFFFFF' },
});
