import { Pressable, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName, ModuleIcon } from '@/ui/icons';

interface Props {
  name: string;
  icon: IconName;
  isSelected: boolean;
  onPress(): void;
}

/** A tenant or project to work in; the current one stands out. */
export const ChoiceCard = ({ name, icon, isSelected, onPress }: Props) => (
  <Pressable
    role="button"
    aria-selected={isSelected}
    style={({ pressed }) => [styles.card, isSelected && styles.selected, pressed && styles.pressed]}
    onPress={onPress}
  >
    <ModuleIcon name={icon} size={40} />
    <Text numberOfLines={2} style={[styles.name, isSelected && styles.selectedName]}>
      {name}
    </Text>
    {isSelected && <Icon name="icon_tenant_selected" size={24} />}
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
  name: { flex: 1, fontSize: 16, lineHeight: 22, color: AppTheme.textColor },
  selectedName: { fontWeight: 'bold' },
});
