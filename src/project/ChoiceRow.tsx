/*
 * Draws a row with a check icon, a name, an optional second line and room for an accessory, on a
 * card background of its own that changes colour under the finger. The caller holds the choice and
 * passes it in as `isChosen`; a press is merely reported.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons';

interface Props {
  name: string;
  detail?: string;
  isChosen: boolean;
  /**
   * Stands behind the texts, whose `flex: 1` pushes it to the right edge.
   */
  accessory?: ReactNode;
  onPress(): void;
}

/** One of several things to choose from. */
export const ChoiceRow = ({ name, detail, isChosen, accessory, onPress }: Props) => (
  <Pressable
    role="checkbox"
    aria-checked={isChosen}
    accessibilityLabel={name}
    style={({ pressed }) => [styles.row, pressed && { backgroundColor: AppTheme.lineColor }]}
    onPress={onPress}
  >
    <Icon name={isChosen ? 'icon_doc_checked' : 'icon_downloading_unselected_gray'} />
    <View style={styles.texts}>
      <Text style={styles.name}>{name}</Text>
      {!!detail && <Text style={styles.detail}>{detail}</Text>}
    </View>
    {accessory}
  </Pressable>
);

/**
 * At normal font size a name with a detail needs 23 + 2 + 19 and twice 10 of padding, 64 in all; a
 * name alone needs 43 and is raised to 56.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    marginBottom: 8,
    marginHorizontal: AppTheme.pageMargin,
    paddingVertical: 10,
    paddingHorizontal: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
  detail: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
});
