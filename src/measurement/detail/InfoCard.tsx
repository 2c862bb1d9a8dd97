/*
 * Draws a titled card with an optional mark, free content and labelled rows, in that order. With
 * `onEdit` the heading becomes a button with an arrow; without it the heading is disabled and has
 * no button role, so it reads as plain text.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { InfoRow } from '@/bills/detail/DetailKind';
import { InfoLinkRow } from '@/bills/detail/InfoLinkRow';
import { AppTheme } from '@/framework/AppTheme';
import { Card } from '@/ui/Card';
import { Icon } from '@/ui/icons/icons';

/** As wide as the longest label. */
const LABEL_WIDTH = 106;

interface Props {
  title: string;
  mark?: ReactNode;
  /**
   * Each row is keyed by its label, so labels must not repeat within a card. An empty list leaves
   * out the whole block with its padding.
   */
  rows: InfoRow[];
  /** Leads to the page on which this is changed. */
  onEdit?(): void;
  /**
   * Stands between the heading and the rows.
   */
  children?: ReactNode;
}

/** A group of facts about a bill under their title. */
export const InfoCard = ({ title, mark, rows, onEdit, children }: Props) => (
  <Card style={styles.card}>
    <Pressable
      role={onEdit && 'button'}
      accessibilityLabel={onEdit && title}
      disabled={!onEdit}
      style={styles.head}
      onPress={onEdit}
    >
      <Text style={styles.title}>{title}</Text>
      {mark}
      {onEdit && <Icon name="icon_arrow_right_gray" size={16} />}
    </Pressable>
    {children}
    {rows.length > 0 && (
      <View style={styles.rows}>
        {rows.map(row => (
          <InfoLinkRow key={row.label} labelWidth={LABEL_WIDTH} {...row} />
        ))}
      </View>
    )}
  </Card>
);

const styles = StyleSheet.create({
  card: {
    paddingHorizontal: AppTheme.pageMargin,
  },
  head: { minHeight: 46, flexDirection: 'row', alignItems: 'center', gap: 6 },
  rows: { paddingBottom: 10 },
  title: { flex: 1, fontSize: 16, fontWeight: '600', color: AppTheme.textColor },
});
