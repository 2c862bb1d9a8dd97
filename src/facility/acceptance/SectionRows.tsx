/*
 * Shows the rows of one section in the order given. A row with a caption is drawn as a group of
 * photos, any other is spread into an InfoLinkRow. Captions and labels double as React keys, so
 * none may occur twice in one list.
 */
import { StyleSheet, Text, View } from 'react-native';
import { InfoLinkRow } from '@/bills/detail/InfoLinkRow';
import { AppTheme } from '@/framework/AppTheme';
import { NetImagesView } from '@/ui/pictures/NetImagesView';
import type { SectionRow } from './billSections';

/** Room for the longest label. */
const LABEL_WIDTH = 105;

export const SectionRows = ({ rows }: { rows: SectionRow[] }) => (
  <View style={styles.rows}>
    {rows.map(row =>
      'caption' in row ? (
        <View key={row.caption} style={styles.photos}>
          <Text style={styles.caption}>{row.caption}</Text>
          <NetImagesView files={row.files} />
        </View>
      ) : (
        <InfoLinkRow key={row.label} labelWidth={LABEL_WIDTH} {...row} />
      ),
    )}
  </View>
);

/**
 * The photo indent is computed from the label width, 105 + 6 = 111, so a wider label column moves
 * the photos along with it.
 */
const styles = StyleSheet.create({
  rows: { paddingVertical: 8, paddingHorizontal: AppTheme.pageMargin },
  // Where the values begin.
  photos: { marginLeft: LABEL_WIDTH + 6, paddingVertical: 5, gap: 4 },
  caption: { fontSize: 15, lineHeight: 22, color: AppTheme.secondTextColor },
});
