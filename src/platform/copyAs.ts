import { Paths } from 'expo-file-system';
import { files } from './files';

const FOLDER = 'handedOver';

/** Documents lie here under their ids; whoever gets one in a chat knows it by its name. */
export const copyAs = async (path: string, name: string): Promise<string> => {
  const folder = decodeURIComponent(Paths.cache.uri.replace(/^file:\/\//, '')).replace(/\/$/, '');
  // A copy takes over the age of its document; that of its folder tells how long others have had it.
  const copy = `${folder}/${FOLDER}/${Date.now()}/${name.replace(/[\\/]/g, '_')}`;
  // Without the space for a copy it goes as it is.
  return files.copy(path, copy).then(
    () => copy,
    () => path,
  );
};
