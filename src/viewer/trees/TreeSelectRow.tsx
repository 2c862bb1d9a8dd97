/*
 * Draws one tree row with two press areas: the name opens a folder, the mark shows or hides the
 * node. The row keeps no state; it passes the wanted new value to its callbacks and changes only
 * when it gets new props.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '@/ui/icons/icons';
import type { Share } from './modelTreeKeyMap';
import { FolderIcon, rowStyles } from './treeRowParts';

interface Props {
  text: string;
  isFolder: boolean;
  isOpen: boolean;
  /** How much of it is shown in the viewer. */
  share: Share;
  /** Follows the nodes above it. */
  isFixed: boolean;
  /**
   * Gets the opposite of `isOpen`; a row that is no folder is disabled and doesn't call it.
   */
  onOpen(isOpen: boolean): void;
  /**
   * Gets true for a share of 0 or 1 and false for 2, so a half-shown folder is first shown whole
   * and hidden by the next tap.
   */
  onSelect(isShown: boolean): void;
}

/**
 * Indexed by `share`, so the order must stay none, some, all.
 */
const MARKS: IconName[] = [
  'icon_downloading_unselected_gray',
  'icon_model_btn_half',
  'icon_model_blue_btn_selected',
];
const FIXED_MARKS: IconName[] = [
  'icon_model_gray_btn_unselected',
  'icon_model_btn_half',
  'icon_model_gray_btn_selected',
];

/** A node of a model: its name opens it, its mark shows or hides it. */
export const TreeSelectRow = ({ text, isFolder, isOpen, share, isFixed, onOpen, onSelect }: Props) => (
  <View style={rowStyles.row}>
    <Pressable
      role={isFolder ? 'button' : undefined}
      aria-expanded={isFolder ? isOpen : undefined}
      disabled={!isFolder}
      style={styles.name}
      onPress={() => onOpen(!isOpen)}
    >
      {isFolder && <FolderIcon isOpen={isOpen} />}
      <Text numberOfLines={1} style={[rowStyles.text, share > 0 && rowStyles.marked]}>
        {text}
      </Text>
    </Pressable>
    <Pressable
      role="checkbox"
      accessibilityLabel={`显示${text}`}
      aria-checked={share === 1 ? 'mixed' : share === 2}
      disabled={isFixed}
      style={styles.mark}
      onPress={() => onSelect(share < 2)}
    >
      <Icon name={(isFixed ? FIXED_MARKS : MARKS)[share]} size={20} />
    </Pressable>
  </View>
);

const styles = StyleSheet.create({
  name: { flex: 1, alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 6 },
  mark: { width: 50, height: AppTheme.touchSize, justifyContent: 'center', alignItems: 'center' },
});
