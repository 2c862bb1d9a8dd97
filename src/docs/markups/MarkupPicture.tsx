/*
 * Shows the screenshot of a markup, or a default icon where there is none. The address is looked
 * up through the markup service when the picture view asks for it, not while rendering.
 */
import { StyleSheet } from 'react-native';
import type { ModelMarkup } from '@/api/markups';
import { askTwice } from '@/core/askTwice';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { getModelMarkupScreenUrl } from '@/services/markupService';
import { PictureView } from '@/ui/pictures/PictureView';

interface Props {
  /** The version. */
  modelVersionId: Id;
  markup: ModelMarkup;
}

/** What the author saw when he drew the markup. */
export const MarkupPicture = ({ modelVersionId, markup: { markupId, screenshot } }: Props) => {
  // Gives back a function for the picture view to call. With a known address there are two
  // sources, the first built on it and the second without it. A lookup that still fails ends as
  // null, not as a rejection.
  const find = (known?: string) => () =>
    askTwice(() => getModelMarkupScreenUrl(modelVersionId, markupId, known)).catch(() => null);
  return (
    <PictureView
      sources={screenshot?.uri ? [find(screenshot.uri), find()] : [find()]}
      missing="icon_default_markup_image"
      style={styles.picture}
    />
  );
};

const styles = StyleSheet.create({
  picture: { height: 170, borderRadius: 8, backgroundColor: AppTheme.pageColor },
});
