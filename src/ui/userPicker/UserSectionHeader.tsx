/*
 * Draws the head of one unit's section, with the unit's icon, name, member count and an arrow. It
 * keeps no state: a tap calls `onPress`, and the owner passes the new `isExpanded` back.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';
import type { UnitEntry } from './memberLists';

interface Props {
  /**
   * The count is taken from the unit rather than from the rows on show, so a folded unit still
   * tells its size.
   */
  unit: UnitEntry;
  isExpanded: boolean;
  onPress(): void;
}

export const UserSectionHeader = ({ unit, isExpanded, onPress }: Props) => (
  <Pressable role="button" aria-expanded={isExpanded} style={styles.row} onPress={onPress}>
    <Icon name={unit.coperationAuthEnum === 'NBDW' ? 'icon_dept_nbdw' : 'icon_dept_jldw'} size={28} />
    <Text style={styles.name}>{unit.coperationName}</Text>
    <Text style={styles.count}>{unit.childrens.length}</Text>
    <Icon name={isExpanded ? 'icon_draw_arrow_up' : 'icon_drawer_arrow_down'} size={18} />
  </Pressable>
);

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    paddingVertical: 6,
    marginBottom: 8,
    paddingHorizontal: AppTheme.pageMargin + 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    backgroundColor: AppTheme.cardColor,
  },
  name: { flex: 1, fontSize: 16, color: AppTheme.textColor },
  count: { fontSize: 14, color: AppTheme.thirdTextColor },
});
