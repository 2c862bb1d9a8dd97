/*
 * Lays out items as rounded tags that wrap over several lines. The callbacks that are passed
 * decide what can be done: `onPress` turns the text into a button, `onDelete` puts a delete button
 * behind it, and `addItem` adds a button after the last tag. The list isn't changed here: the
 * handlers get the item, and the owner has to pass a new `dataList`.
 */
import type { ViewStyle } from 'react-native';
import { Pressable, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '../buttons/IconButton';

interface Props<Item> {
  dataList?: readonly Item[];
  getText?(item: Item): string;
  onPress?(item: Item): void;
  /** Given, each tag can be removed. */
  onDelete?(item: Item): void;
  /** Given, others can be added. */
  addItem?(): void;
  style?: StyleProp<ViewStyle>;
  itemStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/**
 * The number 7 becomes '7', but an object gives an empty text, so a list of objects needs its own
 * `getText`.
 */
const plainText = (item: unknown) =>
  typeof item === 'string' || typeof item === 'number' ? String(item) : '';

/** A wrapping line of tags, such as chosen people or check items. */
export const TagListEditor = <Item,>(props: Props<Item>) => {
  const { dataList = [], getText = plainText, onPress, onDelete, addItem } = props;
  // An empty list is still drawn if something can be added, or there would be no button for the
  // first tag.
  if (dataList.length === 0 && !addItem) return null;
  const renderText = (item: Item) => <Text style={[styles.text, props.textStyle]}>{getText(item)}</Text>;
  return (
    <View style={[styles.line, props.style]}>
      {dataList.map((item, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two people may have one name.
        <View key={`${index}-${getText(item)}`} style={[styles.tag, props.itemStyle]}>
          {onPress ? (
            <Pressable role="button" style={styles.label} onPress={() => onPress(item)}>
              {renderText(item)}
            </Pressable>
          ) : (
            renderText(item)
          )}
          {onDelete && (
            <IconButton
              icon="icon_delete"
              size={18}
              color={AppTheme.thirdTextColor}
              label={`删除${getText(item)}`}
              style={styles.delete}
              onPress={() => onDelete(item)}
            />
          )}
        </View>
      ))}
      {addItem && (
        <IconButton
          icon="icon_module_create_white"
          size={20}
          color={AppTheme.thirdTextColor}
          label="添加"
          onPress={addItem}
        />
      )}
    </View>
  );
};

/**
 * A label is at least `touchSize` high but gives back 10 above and 10 below through its margins,
 * so it can be touched over more height than it takes up in the tag. The delete button's right
 * margin of -14 cancels the tag's padding and moves it to the tag's edge.
 */
const styles = StyleSheet.create({
  line: { width: '100%', flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  tag: {
    maxWidth: '100%',
    minHeight: 36,
    paddingVertical: 6,
    paddingHorizontal: 14,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 18,
    backgroundColor: AppTheme.pageColor,
  },
  label: { flexShrink: 1, minHeight: AppTheme.touchSize, marginVertical: -10, justifyContent: 'center' },
  text: { flexShrink: 1, fontSize: 14, color: AppTheme.textColor },
  delete: { marginVertical: -10, marginRight: -14 },
});
