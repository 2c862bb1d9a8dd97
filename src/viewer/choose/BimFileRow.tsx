/*
 * Draws one file as a card with its picture, its name, tags for building and specialty, and an
 * arrow. It keeps no state: the file comes in ready with its names, and a tap goes straight to
 * `onPress`.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import { CardRow } from '@/ui/rows/CardRow';
import { BimFileThumbnail } from './BimFileThumbnail';
import type { BimFile } from './bimFiles';

/**
 * A missing or empty text gives null, so no empty pill is drawn and no gap is spent on it in the
 * row of tags.
 */
const Tag = ({ text }: { text?: string }) =>
  text ? (
    <Text numberOfLines={1} ellipsizeMode="middle" style={styles.tag}>
      {text}
    </Text>
  ) : null;

export const BimFileRow = ({ file, onPress }: { file: BimFile; onPress(): void }) => (
  <CardRow style={styles.card} onPress={onPress}>
    <BimFileThumbnail item={file} style={styles.picture} />
    <View style={styles.texts}>
      <Text style={styles.name}>{file.name}</Text>
      <View style={styles.tags}>
        <Tag text={file.buildingName} />
        <Tag text={file.specialtyName} />
      </View>
    </View>
    <Icon name="icon_arrow_right_gray" size={16} />
  </CardRow>
);

/**
 * `picture` is handed to the thumbnail, where it comes after the default size, so 80 by 80 wins
 * over 72 by 48. A tag may shrink, which lets a long name be cut in its middle instead of running
 * out of the card.
 */
const styles = StyleSheet.create({
  card: {
    minHeight: 100,
    marginHorizontal: 10,
    marginBottom: 15,
    boxShadow: '0px 1px 6px rgba(17,24,33,0.06)',
    paddingHorizontal: 10,
  },
  picture: { width: 80, height: 80 },
  texts: { flex: 1, gap: 8 },
  name: { fontSize: 17, lineHeight: 23, color: AppTheme.textColor },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  tag: {
    flexShrink: 1,
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 10,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 16,
    color: AppTheme.secondTextColor,
    backgroundColor: AppTheme.pageColor,
  },
});
