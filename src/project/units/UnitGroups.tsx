/*
 * Draws a project's units in two titled groups, as groupUnits splits them by coperationCode. Both
 * groups come back even for an empty list, so each title stays and a short text fills the gap.
 * What a card says and opens is left to the caller through detailOf and getPress.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { CoperationCorp } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { GroupTitle } from '@/ui/rows/GroupTitle';
import { EntryCard } from '../EntryCard';
import { groupUnits, toUnitIcon } from './unitTypes';

interface Props {
  units: CoperationCorp[];
  /**
   * Without it the cards carry no detail. It is called for each unit at each render.
   */
  detailOf?(unit: CoperationCorp): string;
  /** What a tap does; nothing where there is nothing to open. */
  getPress(unit: CoperationCorp): (() => void) | undefined;
}

/** The units of a project, the tenant's own first. */
export const UnitGroups = ({ units, detailOf, getPress }: Props) =>
  groupUnits(units).map(group => (
    <View key={group.title}>
      <GroupTitle text={group.title} />
      {group.units.length === 0 && <Text style={styles.empty}>{group.empty}</Text>}
      {group.units.map(unit => (
        <EntryCard
          key={unit.id}
          name={unit.coperationName}
          detail={detailOf?.(unit)}
          icon={toUnitIcon(unit)}
          onPress={getPress(unit)}
        />
      ))}
    </View>
  ));

const styles = StyleSheet.create({
  empty: { padding: 24, fontSize: 14, textAlign: 'center', color: AppTheme.thirdTextColor },
});
