import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Tag {
  name: string;
  selected: boolean;
}

interface Props<Item extends Tag> {
  title: string;
  dataList: readonly Item[];
  /** Gets the tag that was tapped; whether it is switched on is up to the owner of the list. */
  callback(tag: Item): void;
}

/** Tags under a title, each switched on or off by a tap. */
export const SelectableTagList = <Item extends Tag>({ title, dataList, callback }: Props<Item>) => (
  <View style={styles.list}>
    <Text style={styles.title}>{title}</Text>
    <View style={styles.tags}>
      {dataList.map(tag => (
        <Pressable
          key={tag.name}
          role="button"
          aria-selected={tag.selected}
          style={[styles.tag, tag.selected && styles.selected]}
          onPress={() => callback(tag)}
        >
          <Text style={[styles.text, tag.selected && styles.selectedText]}>{tag.name}</Text>
        </Pressable>
      ))}
    </View>
  </View>
);

const styles = StyleSheet.create({
  list: { gap: 10 },
  title: { fontSize: 15, lineHeight: 22, color: AppTheme.secondTextColor },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tag: {
    minHeight: AppTheme.touchSize,
    paddingHorizontal: 14,
    justifyContent: 'center',
    borderRadius: AppTheme.buttonRadius,
    backgroundColor: AppTheme.pageColor,
  },
  selected: { backgroundColor: AppTheme.primaryColor },
  text: { fontSize: 14, lineHeight: 20, color: AppTheme.textColor },
  selectedText: { color: '#FFFFFF' },
});
