/*
 * Draws one hazard as a row with two separate touch targets: the wide left part ticks it, the
 * button at the right opens its standard. The row keeps no state, so a tick appears once the
 * parent passes a new isChosen.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SmallButton } from '@/bills/list/SmallButton';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';

interface Props {
  /**
   * A node rather than a string, because the picker passes text with the search keyword marked.
   */
  name: ReactNode;
  isChosen: boolean;
  standardsLabel: string;
  onPress(): void;
  onStandards(): void;
}

export const HazardPickerRow = ({ name, isChosen, standardsLabel, onPress, onStandards }: Props) => (
  <View style={styles.row}>
    <Pressable role="checkbox" aria-checked={isChosen} style={styles.choice} onPress={onPress}>
      <Icon name={isChosen ? 'icon_model_blue_btn_selected' : 'icon_downloading_unselected_gray'} size={22} />
      <Text style={styles.name}>{name}</Text>
    </Pressable>
    <SmallButton icon="icon_module_standard_white" label={standardsLabel} onPress={onStandards} />
  </View>
);

const styles = StyleSheet.create({
  row: {
    paddingRight: 4,
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: AppTheme.cardColor,
  },
  choice: {
    flex: 1,
    minHeight: 52,
    paddingVertical: 6,
    paddingLeft: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  name: { flex: 1, fontSize: 16, lineHeight: 22, color: AppTheme.textColor },
});
