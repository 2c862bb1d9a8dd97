import { StyleSheet } from 'react-native';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { getModelMarkupScreenUrl } from '@/services/markupService';
import { PictureView } from '@/ui/pictures/PictureView';

interface Props {
  /** The version. */
  modelVersionId: Id;
  markupId: Id;
}

/** What the author saw when he drew the markup. */
export const MarkupPicture = ({ modelVersionId, markupId }: Props) => (
  <PictureView
    sources={[() => getModelMarkupScreenUrl(modelVersionId, markupId).catch(() => null)]}
    missing="icon_default_markup_image"
    style={styles.picture}
  />
);

const styles = StyleSheet.create({
  picture: { height: 170, borderRadius: 8, backgroundColor: AppTheme.pageColor },
});
