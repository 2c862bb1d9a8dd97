/*
 * Lays out a row with a name, a button for standards, an optional one for creating, and an arrow.
 * Pressing the name or the empty stretch between the buttons opens the row. That stretch is hidden
 * from screen readers and keyboard focus, so they meet the row's own action just once.
 */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import { SmallButton } from './SmallButton';

interface Props {
  name: ReactNode;
  standardsLabel: string;
  createLabel: string;
  /**
   * When false, the create button is left out rather than disabled, and the stretch before it
   * grows.
   */
  canCreate: boolean;
  style?: StyleProp<ViewStyle>;
  onPress(): void;
  onStandards(): void;
  onCreate(): void;
}

/** What bills are filed under; the way leads to its bills, its standards and a new bill. */
export const PointRow = ({ name, style, canCreate, onPress, ...buttons }: Props) => (
  <View style={[styles.row, style]}>
    <Pressable role="button" style={styles.text} onPress={onPress}>
      <Text style={styles.name}>{name}</Text>
    </Pressable>
    <SmallButton
      icon="icon_module_standard_white"
      label={buttons.standardsLabel}
      onPress={buttons.onStandards}
    />
    <Pressable accessible={false} tabIndex={-1} style={styles.gap} onPress={onPress} />
    {canCreate && (
      <SmallButton icon="icon_module_create_white" label={buttons.createLabel} onPress={buttons.onCreate} />
    )}
    <Icon name="icon_arrow_right_gray" size={16} style={styles.arrow} />
  </View>
);

/**
 * The name may shrink and wrap when it is long, while the gap takes whatever width is left.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    paddingLeft: 16,
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: AppTheme.cardColor,
  },
  text: { flexShrink: 1, minHeight: 48, paddingVertical: 6, justifyContent: 'center' },
  name: { fontSize: 15, lineHeight: 21, color: AppTheme.textColor },
  gap: { flex: 1, alignSelf: 'stretch' },
  arrow: { marginHorizontal: 14 },
});
