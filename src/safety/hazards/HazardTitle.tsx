/*
 * Shows the name of a hazard above its bills and, for users with the right to create, a button
 * that starts a new bill with this hazard already filled in.
 */
import { StyleSheet, Text, View } from 'react-native';
import { SmallButton } from '@/bills/list/SmallButton';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { isSafetyCreate } from '@/services/rights';
import type { ChosenHazard } from '../safetyCreateData';

interface Props {
  navigation: Navigation;
  /**
   * May be empty: without a name nothing is drawn, not even the button.
   */
  hazard: Partial<ChosenHazard>;
}

/** Whose bills are listed below, with the way to another one. */
export const HazardTitle = ({ navigation, hazard }: Props) => {
  if (!hazard.name) return null;
  // The create page takes a list of hazards, hence the array around the single one. Its
  // assembleIncomingData then keeps just id and name.
  const create = () => storage.pushNext(navigation, 'SafetyCreatePage', { lurkingPerilItems: [hazard] });
  return (
    <View style={styles.bar}>
      <Text style={styles.name}>{hazard.name}</Text>
      {isSafetyCreate() && <SmallButton icon="icon_module_create_white" label="新建" onPress={create} />}
    </View>
  );
};

const styles = StyleSheet.create({
  bar: {
    minHeight: AppTheme.rowHeight,
    paddingLeft: AppTheme.pageMargin * 2,
    paddingRight: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: AppTheme.cardColor,
  },
  name: {
    flex: 1,
    paddingVertical: 8,
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '600',
    color: AppTheme.textColor,
  },
});
