/*
 * Draws one line of a checklist, a tick icon and the item's name, both for choosing and for
 * showing. With an onSelectChange the row is a pressable checkbox with padding and a larger icon;
 * without one it is disabled and compact. It holds no state, so a press changes the tick only when
 * the parent passes a new `selected`.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import type { CheckedItem } from '@/core/inspectionFormTypes';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';

interface Props {
  item: CheckedItem;
  selected: boolean;
  /** Without it the row only shows what was checked. */
  onSelectChange?(isSelected: boolean): void;
}

export const CheckItemRow = ({ item, selected, onSelectChange }: Props) => (
  <Pressable
    role={onSelectChange && 'checkbox'}
    aria-checked={selected}
    disabled={!onSelectChange}
    style={({ pressed }) => [
      styles.row,
      onSelectChange && styles.selectable,
      pressed && { backgroundColor: AppTheme.pageColor },
    ]}
    onPress={() => onSelectChange?.(!selected)}
  >
    <Icon
      name={selected ? 'icon_doc_checked' : 'icon_downloading_unselected_gray'}
      size={onSelectChange ? 24 : 18}
    />
    <Text style={styles.name}>{item.itemName}</Text>
  </Pressable>
);

/**
 * `selectable` is merged after `row`, so its gap of 10 replaces the 6.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 6 },
  selectable: {
    minHeight: AppTheme.rowHeight,
    paddingVertical: 8,
    paddingHorizontal: AppTheme.pageMargin,
    alignItems: 'center',
    gap: 10,
  },
  name: { flex: 1, fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
});
