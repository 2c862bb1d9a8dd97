/*
 * Draws a pressable tile with an icon above a name, which fades to half its opacity while it is
 * held. The icon is fixed; the name and what a press does come from the parent, and the tile takes
 * half its width.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { ModuleIcon } from '@/ui/icons/icons';

interface Props {
  name: string;
  onPress(): void;
}

/** Leads to the forms of a template. */
export const TemplateTile = ({ name, onPress }: Props) => (
  <Pressable
    role="button"
    style={({ pressed }) => [styles.tile, pressed && styles.pressed]}
    onPress={onPress}
  >
    <ModuleIcon name="icon_inspection_form_waterproof" size={56} />
    <Text style={styles.name}>{name}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  tile: {
    width: '50%',
    padding: 16,
    alignItems: 'center',
    gap: 12,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { opacity: 0.5 },
  name: { fontSize: 15, lineHeight: 22, textAlign: 'center', color: AppTheme.textColor },
});
