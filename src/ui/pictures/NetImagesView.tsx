import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { AttachmentFile } from '@/api/attachment';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { PictureView } from './PictureView';
import { thumbnailName, thumbnailSources, toMedium } from './pictureSources';

interface Props {
  files?: readonly Partial<AttachmentFile>[] | null;
  style?: StyleProp<ViewStyle>;
  containerStyle?: StyleProp<ViewStyle>;
  imageStyle?: StyleProp<ViewStyle>;
  /** Told before a picture opens: whatever lies over the pages has to go. */
  onOpen?(): void;
}

/** The pictures of uploaded files; a tap opens them large. */
export const NetImagesView = ({ files, style, containerStyle, imageStyle, onOpen }: Props) => {
  const open = (index: number) => {
    onOpen?.();
    storage.pushNext(null, 'BigImageViewPage', { media: files?.map(toMedium), index });
  };
  return (
    <View style={[styles.row, style]}>
      {files?.map((file, index) => (
        <Pressable
          // A photo that waits to be sent has no id yet.
          key={file.objectId ?? index}
          role="button"
          accessibilityLabel={`查看图片${index + 1}`}
          style={[styles.box, containerStyle]}
          onPress={() => open(index)}
        >
          <PictureView
            sources={thumbnailSources(file)}
            keptAs={thumbnailName(file)}
            style={[styles.image, imageStyle]}
          />
        </Pressable>
      ))}
    </View>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap' },
  box: { width: 88, height: 88, justifyContent: 'center', alignItems: 'center' },
  image: { width: 78, height: 78, borderRadius: 8, backgroundColor: AppTheme.lineColor },
});
