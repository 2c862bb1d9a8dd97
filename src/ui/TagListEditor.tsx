/*
 * Lays out items as tags that wrap onto further lines; the functions given decide what can be done
 * with them. `onPress` makes a tag's text a button, `onDelete` adds one for removing, and
 * `showAdd` ends the line with one for adding. No state is held here, so a change shows only once
 * the caller passes a new `dataList`.
 */
import type { ViewStyle } from 'react-native';
import { Pressable, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from './icons';

interface Props<Item> {
  dataList?: readonly Item[];
  getText?(item: Item): string;
  onPress?(item: Item): void;
  /** Given, each tag can be removed. */
  onDelete?(item: Item): void;
  showAdd?: boolean;
  /**
   * Called by the adding button alone, so it has no effect without `showAdd`.
   */
  addItem?(): void;
  style?: StyleProp<ViewStyle>;
  itemStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/**
 * Anything but a string or number gives an empty text, so lists of objects need their own
 * `getText`: 7 shows as "7", an object as a blank tag.
 */
const plainText = (item: unknown) =>
  typeof item === 'string' || typeof item === 'number' ? String(item) : '';

/** A wrapping line of tags, such as chosen people or check items. */
export const TagListEditor = <Item,>(props: Props<Item>) => {
  const { dataList = [], getText = plainText, onPress, onDelete, showAdd } = props;
  // Without tags or an adding button not even an empty line is left, which would still take the
  // caller's `style`.
  if (dataList.length === 0 && !showAdd) return null;
  const renderText = (item: Item) => (
    <Text numberOfLines={1} style={[styles.text, props.textStyle]}>
      {getText(item)}
    </Text>
  );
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
            <Pressable
              role="button"
              accessibilityLabel={`删除${getText(item)}`}
              style={styles.delete}
              onPress={() => onDelete(item)}
            >
              <Icon name="icon_delete" size={18} color={AppTheme.thirdTextColor} />
            </Pressable>
          )}
        </View>
      ))}
      {showAdd && (
        <Pressable role="button" accessibilityLabel="添加" style={styles.add} onPress={props.addItem}>
          <Icon name="icon_module_create_white" size={20} color={AppTheme.thirdTextColor} />
        </Pressable>
      )}
    </View>
  );
};

/**
 * The pressable parts are as high as `touchSize`, and their margins of -4 keep the tag from
 * growing by as much: a height of 44 would take up just 36, the tag's `minHeight`. The -14 on the
 * right cancels the tag's padding, so the removing button reaches its edge.
 */
const styles = StyleSheet.create({
  line: { width: '100%', flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  tag: {
    maxWidth: '100%',
    minHeight: 36,
    paddingHorizontal: 14,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 18,
    backgroundColor: AppTheme.pageColor,
  },
  label: { flexShrink: 1, height: AppTheme.touchSize, marginVertical: -4, justifyContent: 'center' },
  text: { flexShrink: 1, fontSize: 14, color: AppTheme.textColor },
  delete: {
    width: AppTheme.touchSize,
    height: AppTheme.touchSize,
    marginVertical: -4,
    marginRight: -14,
    justifyContent: 'center',
    alignItems: 'center',
  },
  add: {
    width: AppTheme.touchSize,
    height: AppTheme.touchSize,
    justifyContent: 'center',
    alignItems: 'center',
  },
});
