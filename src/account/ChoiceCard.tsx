import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName, ModuleIcon } from '@/ui/icons';

interface Props {
  name: string;
  /** A second line. */
  detail?: string;
  icon: IconName;
  isSelected?: boolean;
  /** Stands at the end. */
  accessory?: ReactNode;
  onPress?(): void;
}

/** A tenant or project to work in, or a part of one; the current one stands out. */
export const ChoiceCard = ({ name, detail, icon, isSelected, accessory, onPress }: Props) => (
  <Pressable
    role={onPress && 'button'}
    disabled={!onPress}
    aria-selected={isSelected}
    style={({ pressed }) => [styles.card, isSelected && styles.selected, pressed && styles.pressed]}
    onPress={onPress}
  >
    <ModuleIcon name={icon} size={40} />
    <View style={styles.texts}>
      <Text numberOfLines={2} style={[styles.name, isSelected && styles.selectedName]}>
        {name}
      </Text>
      {!!detail && <Text style={styles.detail}>{detail}</Text>}
    </View>
    {isSelected && <Icon name="icon_tenant_selected" size={24} />}
    {accessory}
  </Pressable>
);

const styles = StyleSheet.create({
  card: {
    minHeight: 64,
    marginHorizontal: AppTheme.pageMargin,
    marginTop: 10,
    paddingVertical: 10,
    paddingHorizontal: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: AppTheme.cardRadius,
    borderWidth: 1,
    borderColor: AppTheme.cardColor,
    backgroundColor: AppTheme.cardColor,
  },
  selected: { borderColor: AppTheme.primaryColor },
  pressed: { backgroundColor: AppTheme.lineColor },
  texts: { flex: 1, gap: 2 },
  detail: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
  name: { fontSize: 16, lineHeight: 22, color: AppTheme.textColor },
  selectedName: { fontWeight: 'bold' },
});
