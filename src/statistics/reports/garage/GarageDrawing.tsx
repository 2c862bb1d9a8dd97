/*
 * Shows the thumbnail of a drawing or, without a file, an icon with a hint. Both use the same
 * frame, so the layout around it keeps its size when a drawing arrives.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons/icons';
import { PictureView } from '@/ui/pictures/PictureView';
import { type PictureFile, thumbnailSources } from '@/ui/pictures/pictureSources';

interface Props {
  file?: PictureFile;
  /** What is said without a drawing. */
  hint?: string;
}

/**
 * The key changes with the file, so another drawing gets a new PictureView instead of the state of
 * the last one.
 */
export const GarageDrawing = ({ file, hint = '暂无车库图纸' }: Props) =>
  file ? (
    <PictureView
      key={file.objectId ?? file.url}
      resizeMode="contain"
      label="车库图纸"
      sources={thumbnailSources(file)}
      style={styles.drawing}
    />
  ) : (
    <View style={styles.drawing}>
      <Icon name="icon_default_blueprint" size={48} color={AppTheme.iconColor} />
      <Text style={styles.hint}>{hint}</Text>
    </View>
  );

/**
 * The frame is a square: 320 wide in a parent of 320, but 350 and centred in one of 400.
 */
const styles = StyleSheet.create({
  drawing: {
    width: '100%',
    maxWidth: 350,
    aspectRatio: 1,
    alignSelf: 'center',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 10,
    borderRadius: AppTheme.buttonRadius,
    backgroundColor: AppTheme.pageColor,
  },
  hint: { fontSize: 14, color: AppTheme.thirdTextColor },
});
