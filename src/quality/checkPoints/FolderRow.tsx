/*
 * Draws a folder of the check point tree, with an arrow for open or closed, and gives the indent
 * that check point rows share, so that both kinds line up at the same level.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import type { TreeRow } from './checkPointTree';

const INDENT = 16;
/** From here on the ground helps to tell the levels apart. */
const DEEP_LEVEL = 4;

/**
 * Level 0 starts at 16, level 2 at 48.
 */
export const indent = (level: number) => ({ paddingLeft: 16 + level * INDENT });

interface FolderProps extends TreeRow {
  onPress(): void;
}

/**
 * At level 4 the indent is 80 and the ground changes to the page colour. The row keeps no state:
 * isOpen comes from outside, and onPress has to change it there.
 */
export const FolderRow = ({ node, level, isOpen, onPress }: FolderProps) => (
  <Pressable
    role="button"
    aria-expanded={isOpen}
    style={[styles.row, indent(level), level >= DEEP_LEVEL && styles.deep]}
    onPress={onPress}
  >
    <Text style={styles.name}>{node.name}</Text>
    <Icon name={isOpen ? 'icon_draw_arrow_up' : 'icon_drawer_arrow_down'} size={16} style={styles.arrow} />
  </Pressable>
);

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    paddingVertical: 6,
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: AppTheme.cardColor,
  },
  deep: { backgroundColor: AppTheme.pageColor },
  name: { flex: 1, fontSize: 15, lineHeight: 21, fontWeight: '600', color: AppTheme.textColor },
  arrow: { marginHorizontal: 14 },
});
