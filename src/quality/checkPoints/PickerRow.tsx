/*
 * Draws one line of the check point picker, either a folder to go into or a check point to pick.
 * The caller decides what a press does and whether the line is marked.
 */
import { Pressable, StyleSheet } from 'react-native';
import { SmallButton } from '@/bills/list/SmallButton';
import { AppTheme } from '@/framework/AppTheme';
import { CardTitle } from '@/ui/Card';
import { Icon } from '@/ui/icons/icons';

interface Props {
  name: string;
  isFolder: boolean;
  isSelected: boolean;
  onPress(): void;
  onStandards(): void;
}

/**
 * A folder is one button as a whole. For a check point the row gives up its role and its tab stop,
 * so the title takes onPress itself and the standards button stands beside it as a second target.
 */
export const PickerRow = ({ name, isFolder, isSelected, onPress, onStandards }: Props) => (
  // Not one element for those who listen to the screen: they could not reach the standards.
  <Pressable
    accessible={isFolder}
    tabIndex={isFolder ? 0 : -1}
    role={isFolder ? 'button' : undefined}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={onPress}
  >
    {isFolder && <Icon name="icon_blueprint_file" size={20} />}
    <CardTitle style={[styles.name, isFolder && styles.folder]} onPress={isFolder ? undefined : onPress}>
      {name}
    </CardTitle>
    {!isFolder && <SmallButton icon="icon_benchmark" label={`${name}质检标准`} onPress={onStandards} />}
    {isFolder && <Icon name="icon_arrow_right_gray" size={16} />}
    {isSelected && <Icon name="icon_choose_list_selected" size={20} style={styles.mark} />}
  </Pressable>
);

/**
 * A folder's title fills the row and pushes the arrow to the end; a check point's title only
 * shrinks, and the automatic margin moves the mark to the right edge.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    paddingVertical: 6,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
  name: { flexShrink: 1, fontSize: 16, lineHeight: 22, color: AppTheme.textColor },
  folder: { flex: 1 },
  mark: { marginLeft: 'auto' },
});
