/*
 * Draws the square tiles of a photo row: one shows a photo with its upload bar and a delete
 * button, the other adds photos. Both keep no state and only pass presses on. The delete button
 * lies beside the button that opens the photo, not inside it, so the tile's `overflow: 'hidden'`
 * doesn't cut it off at the corner.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import type { PickedFile } from '@/api/attachment';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '../icons/icons';
import { PictureView } from './PictureView';
import { thumbnailSources } from './pictureSources';
import { UploadingView } from './UploadingView';

/**
 * Side of both tiles; four of them with gaps of 10 need 4 * 68 + 3 * 10 = 302.
 */
export const TILE_SIZE = 68;

interface Props {
  /**
   * The picture and the progress view both read it once, so another file needs a tile with another
   * `key`.
   */
  file: PickedFile;
  label: string;
  onOpen(): void;
  onDelete(): void;
}

/** One photo of a form, with the progress of its own upload. */
export const PhotoTile = ({ file, label, onOpen, onDelete }: Props) => (
  <View>
    <Pressable role="button" accessibilityLabel={label} style={styles.tile} onPress={onOpen}>
      <PictureView sources={thumbnailSources(file)} style={styles.picture} />
      <UploadingView uploadKey={file.randomKey} style={styles.progress} />
    </Pressable>
    <Pressable role="button" accessibilityLabel={`删除${label}`} style={styles.delete} onPress={onDelete}>
      <View style={styles.mark}>
        <Icon name="icon_model_tree_close" size={12} color="#FFFFFF" weight="bold" />
      </View>
    </Pressable>
  </View>
);

/**
 * Knows no limit: the owner leaves it out when the row is full. While it is pressed,
 * `styles.pressed` comes last in the list and its background wins over the one of `styles.add`.
 */
export const AddPhotoTile = ({ onPress }: { onPress(): void }) => (
  <Pressable
    role="button"
    accessibilityLabel="添加图片"
    style={({ pressed }) => [styles.tile, styles.add, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Icon name="icon_add_picture" />
  </Pressable>
);

const styles = StyleSheet.create({
  tile: {
    width: TILE_SIZE,
    height: TILE_SIZE,
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: AppTheme.pageColor,
    justifyContent: 'center',
    alignItems: 'center',
  },
  picture: { width: '100%', height: '100%' },
  progress: { position: 'absolute', left: 4, right: 4, bottom: 4 },
  add: {
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: AppTheme.iconColor,
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { backgroundColor: AppTheme.pageColor },
  // The mark is small; a finger needs the room around it.
  delete: {
    position: 'absolute',
    top: -18,
    right: -18,
    width: AppTheme.touchSize,
    height: AppTheme.touchSize,
    justifyContent: 'center',
    alignItems: 'center',
  },
  mark: {
    width: 20,
    height: 20,
    borderRadius: 10,
    backgroundColor: '#3A4450',
    justifyContent: 'center',
    alignItems: 'center',
  },
});
