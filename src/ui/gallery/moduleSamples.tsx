/*
 * Draws each entry of iconTable in a wrapping grid with its name below, so a new entry appears
 * here without any change to this code.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName, ModuleIcon } from '../icons/icons';
import { iconTable } from '../icons/iconTable';

/**
 * Object.keys returns string[], so the cast is needed to index iconTable. Keys come in the order
 * they are written in the table, which isModule relies on.
 */
const names = Object.keys(iconTable) as IconName[];
/**
 * True for a name at or after icon_main_bottom_quality whose colour is a hex string; the "- 1"
 * lets that first name in too. icon_downloading_equipment has '#F2711C' but stands earlier, so it
 * is drawn as a plain Icon. Moving entries across that point changes how they are drawn.
 */
const isModule = (name: IconName) =>
  iconTable[name].color.startsWith('#') &&
  names.indexOf(name) > names.indexOf('icon_main_bottom_quality') - 1;

export const moduleSamples = () => (
  <View style={styles.grid}>
    {names.map(name => (
      <View key={name} style={styles.cell}>
        {isModule(name) ? <ModuleIcon name={name} /> : <Icon name={name} />}
        <Text style={styles.name}>{name.replace('icon_', '')}</Text>
      </View>
    ))}
  </View>
);

/**
 * Four cells of 25% fill a row exactly, so a column gap on the grid would push the fourth cell to
 * the next line. The gap in cell only parts the picture from its name.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', padding: 8 },
  cell: { width: '25%', padding: 6, alignItems: 'center', gap: 4 },
  name: { fontSize: 10, textAlign: 'center', color: AppTheme.secondTextColor },
});
