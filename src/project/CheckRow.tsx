/*
 * Draws a card with a check icon, a name, an optional second line and whatever the caller adds at
 * the end. It keeps no state: the look follows `isChosen`, which the caller has to change in
 * answer to `onPress`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import { CardRow } from '@/ui/rows/CardRow';

interface Props {
  name: string;
  /**
   * An empty text leaves the line out, as a missing one does.
   */
  detail?: string;
  isChosen: boolean;
  accessory?: ReactNode;
  /**
   * Passed on for a chosen row too; the caller decides what that means.
   */
  onPress(): void;
}

/** One of several things to choose from. */
export const CheckRow = ({ name, detail, isChosen, accessory, onPress }: Props) => (
  <CardRow
    role="checkbox"
    aria-checked={isChosen}
    accessibilityLabel={name}
    style={styles.row}
    onPress={onPress}
  >
    <Icon name={isChosen ? 'icon_doc_checked' : 'icon_downloading_unselected_gray'} />
    <View style={styles.texts}>
      <Text style={styles.name}>{name}</Text>
      {!!detail && <Text style={styles.detail}>{detail}</Text>}
    </View>
    {accessory}
  </CardRow>
);

const styles = StyleSheet.create({
  row: { minHeight: 56 },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 16, lineHeight: 23, color: AppTheme.textColor },
  detail: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
});
