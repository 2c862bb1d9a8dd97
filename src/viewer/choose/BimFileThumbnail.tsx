/*
 * Gives PictureView two sources for a file's picture, one on the device and one from the document
 * service, and an icon for when there is none. Both sources turn "no picture" into null, and the
 * second does so for a failed request too.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { askTwice } from '@/core/askTwice';
import { AppTheme } from '@/framework/AppTheme';
import { DirManager } from '@/offline/DirManager';
import { files } from '@/platform/files';
import { getThumbnailUrl } from '@/services/documents/docsRootService';
import { PictureView } from '@/ui/pictures/PictureView';
import type { BimFile } from './bimFiles';

interface Props {
  /**
   * fetchBimFiles copies these fields along, so a listed file can be passed as it is.
   */
  item: Pick<BimFile, 'fileId' | 'workspaceId' | 'versionIndex' | 'imgInfo'>;
  /**
   * Applied last, so it can override the default size and colour.
   */
  style?: StyleProp<ViewStyle>;
}

/** The picture that came with a downloaded file. */
const findOwnPicture = async ({ fileId, workspaceId = '', versionIndex, imgInfo }: Props['item']) => {
  // `imgInfo` replaces id and index together, never just one of them. Without it, workspace "w1"
  // with index 3 leads to the path for version "w1", index 3.
  const { versionId, versionIndex: index } = imgInfo ?? { versionId: workspaceId, versionIndex };
  const path = new DirManager().getModelImagePath(fileId, versionId, index);
  return (await files.exists(path)) ? files.address(path) : null;
};

/** A small picture of a model or drawing. */
export const BimFileThumbnail = ({ item, style }: Props) => (
  <PictureView
    key={`${item.fileId}-${item.versionIndex}`}
    sources={[
      () => findOwnPicture(item),
      () => askTwice(() => getThumbnailUrl(item.workspaceId ?? '', item.fileId)).catch(() => null),
    ]}
    missing="icon_default_blueprint"
    style={[{ width: 72, height: 48, borderRadius: 8, backgroundColor: AppTheme.pageColor }, style]}
  />
);
