/*
 * Shows files with icon and name in a box that grows with them up to a limit and scrolls beyond
 * it.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import type { DocFileItem } from '@/services/documents/docsListService';
import { DocFileIcon } from '../lists/DocFileIcon';

const ROW_HEIGHT = 44;
/**
 * Four rows of 44 make a box of at most 176. A long name wraps and makes its row higher, so fewer
 * rows may be visible then.
 */
const MOST_ROWS = 4;

/** The files that stay behind, in the dialog that asks whether the others shall go on. */
export const InvalidMoveItemList = ({ items }: { items: DocFileItem[] }) => (
  <ScrollView style={styles.list}>
    {items.map(({ fileId, name, folder }) => (
      <View key={fileId} style={styles.row}>
        <DocFileIcon ext={folder ? 'folder' : name} size={26} />
        <Text style={styles.name}>{name}</Text>
      </View>
    ))}
  </ScrollView>
);

/**
 * The limit is a maximum, not a fixed height: two short names take only 88.
 */
const styles = StyleSheet.create({
  list: { maxHeight: MOST_ROWS * ROW_HEIGHT },
  row: { minHeight: ROW_HEIGHT, paddingVertical: 6, flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, color: AppTheme.textColor },
});
