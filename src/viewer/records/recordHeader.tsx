/*
 * Supplies the contents of a navigation bar's two ends: the left side puts optional buttons for
 * another file or another part after the usual bar items, and the right side is a single add
 * button. A button on the left is drawn only when its handler is passed.
 */
import { StyleSheet, View } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { BarItems } from '@/ui/bars/BarItems';

interface Changes {
  onChangeFile?(): void;
  onChangePartial?(): void;
}

export const renderLeftButtons = (navigation: Navigation, { onChangeFile, onChangePartial }: Changes) => (
  <View style={styles.bar}>
    <BarItems navigation={navigation} />
    {onChangeFile && (
      <BarItems.LeftBarItem imageSource="icon_main_drawer_tenant" label="更换文件" onPress={onChangeFile} />
    )}
    {onChangePartial && (
      <BarItems.LeftBarItem
        imageSource="icon_navigation_filter"
        label="选择分部分项工程"
        onPress={onChangePartial}
      />
    )}
  </View>
);

export const renderAddButton = (onPress: () => void) => (
  <BarItems>
    <BarItems.RightBarItem text="+" textStyle={styles.add} label="添加" onPress={onPress} />
  </BarItems>
);

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center' },
  add: { fontSize: 28, lineHeight: 34 },
});
