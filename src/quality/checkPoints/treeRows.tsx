/*
 * Draws the rows of the check point tree: one kind for folders, one for the points in them. Both
 * take a TreeRow, indent by its level and hand each press to the callbacks of their owner, so they
 * hold no state. Whether a folder is open comes in with the row and changes just the arrow and
 * what a screen reader is told.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { isQualityCreate } from '@/services/rights';
import { Icon, type IconName } from '@/ui/icons';
import type { TreeRow } from './checkPointTree';

const INDENT = 16;
/** From here on the ground helps to tell the levels apart. */
const DEEP_LEVEL = 4;

/**
 * The top level keeps 16 from the edge and each further level adds 16, so level 2 starts at 48.
 */
const indent = (level: number) => ({ paddingLeft: 16 + level * INDENT });

interface FolderProps extends TreeRow {
  onPress(): void;
}

export const FolderRow = ({ node, level, isOpen, onPress }: FolderProps) => (
  <Pressable
    role="button"
    aria-expanded={isOpen}
    style={[styles.row, indent(level), level >= DEEP_LEVEL && styles.deep]}
    onPress={onPress}
  >
    <Text numberOfLines={2} style={[styles.name, styles.folder]}>
      {node.name}
    </Text>
    <Icon name={isOpen ? 'icon_draw_arrow_up' : 'icon_drawer_arrow_down'} size={16} style={styles.arrow} />
  </Pressable>
);

interface ButtonProps {
  icon: IconName;
  label: string;
  onPress(): void;
}

export const SmallButton = ({ icon, label, onPress }: ButtonProps) => (
  <Pressable role="button" accessibilityLabel={label} style={styles.button} onPress={onPress}>
    <Icon name={icon} size={18} color={AppTheme.imageTintColor} />
  </Pressable>
);

interface PointProps extends TreeRow {
  onPress(): void;
  onStandards(): void;
  onCreate(): void;
}

/**
 * The name and the empty gap after the first button both call onPress, so a press beside a short
 * name works too. The gap is hidden from screen readers, which would otherwise meet the same
 * action twice. The create button shows only while isQualityCreate() holds.
 */
export const PointRow = ({ node, level, onPress, onStandards, onCreate }: PointProps) => (
  <View style={[styles.row, indent(level)]}>
    <Pressable role="button" style={styles.text} onPress={onPress}>
      <Text numberOfLines={2} style={styles.name}>
        {node.name}
      </Text>
    </Pressable>
    <SmallButton icon="icon_module_standard_white" label={`${node.name}质检标准`} onPress={onStandards} />
    <Pressable accessible={false} style={styles.gap} onPress={onPress} />
    {isQualityCreate() && (
      <SmallButton icon="icon_module_create_white" label={`新建${node.name}质检单`} onPress={onCreate} />
    )}
    <Icon name="icon_arrow_right_gray" size={16} style={styles.arrow} />
  </View>
);

const styles = StyleSheet.create({
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', backgroundColor: AppTheme.cardColor },
  deep: { backgroundColor: AppTheme.pageColor },
  text: { flexShrink: 1, minHeight: 48, justifyContent: 'center' },
  name: { fontSize: 15, lineHeight: 21, color: AppTheme.textColor },
  folder: { flex: 1, fontWeight: '600' },
  gap: { flex: 1, alignSelf: 'stretch' },
  arrow: { marginHorizontal: 14 },
  button: {
    width: AppTheme.touchSize,
    height: AppTheme.touchSize,
    justifyContent: 'center',
    alignItems: 'center',
  },
});
