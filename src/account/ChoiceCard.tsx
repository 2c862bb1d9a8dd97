/*
 * Draws one selectable row with a picture, a name, an optional second line and whatever the caller
 * puts at the end. It keeps no state: the caller decides through `isSelected` which card stands
 * out and handles the tap.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { linesFor } from '@/framework/linesFor';
import { Icon, type IconName, ModuleIcon } from '@/ui/icons/icons';
import { CardRow } from '@/ui/rows/CardRow';

interface Props {
  name: string;
  /** A second line. */
  detail?: string;
  icon: IconName;
  /**
   * Left out, it counts as not selected: the row gets no highlight and no tick.
   */
  isSelected?: boolean;
  /** Stands at the end. */
  accessory?: ReactNode;
  onPress?(): void;
}

/** A tenant or project to work in, or a part of one; the current one stands out. */
export const ChoiceCard = ({ name, detail, icon, isSelected, accessory, onPress }: Props) => (
  <CardRow aria-selected={isSelected} style={[styles.card, isSelected && styles.selected]} onPress={onPress}>
    <ModuleIcon name={icon} size={40} />
    <View style={styles.texts}>
      <Text numberOfLines={linesFor(2)} style={[styles.name, isSelected && styles.selectedName]}>
        {name}
      </Text>
      {!!detail && <Text style={styles.detail}>{detail}</Text>}
    </View>
    {isSelected && <Icon name="icon_tenant_selected" size={24} />}
    {accessory}
  </CardRow>
);

/**
 * The border has the same width in both states and merely changes colour, so selecting a card does
 * not shift its content.
 */
const styles = StyleSheet.create({
  card: { marginBottom: 0, minHeight: 64, marginTop: 10, borderWidth: 1, borderColor: AppTheme.cardColor },
  selected: { borderColor: AppTheme.primaryColor },
  texts: { flex: 1, gap: 2 },
  detail: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
  name: { fontSize: 16, lineHeight: 22, color: AppTheme.textColor },
  selectedName: { fontWeight: 'bold' },
});
