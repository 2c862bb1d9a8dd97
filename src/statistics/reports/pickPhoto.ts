import { Keyboard } from 'react-native';
import type { PickedFile } from '@/api/attachment';
import { showActions } from '@/ui/overlays/showActions';
import { chooseFiles } from '@/ui/pictures/chooseFiles';

/** One photo from the camera or the album, if the user takes one. */
export const pickPhoto = async (): Promise<PickedFile | undefined> => {
  Keyboard.dismiss();
  const action = await showActions(['拍照', '相册']);
  if (action === null) return undefined;
  const [photo] = await chooseFiles(action === 0 ? 'camera' : 'image', 1);
  return photo;
};
