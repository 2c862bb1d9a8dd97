import { ErrorCodes, unzip as unpack } from 'react-native-zip-archive';
import { files } from './files';
import type { Unzip } from './unzip';
import { brokenArchive, listEntries } from './zipEntries';

/** Beside the app's own thread, which would stand still for a minute with a large package. */
export const unzip: Unzip = async (archivePath, folder, topFolder) => {
  const archive = await files.openRead(archivePath);
  try {
    await listEntries(archive, topFolder);
  } finally {
    archive.close();
  }
  try {
    return await unpack(archivePath, folder, { entries: topFolder === undefined ? undefined : [topFolder] });
  } catch (error) {
    throw (error as { code?: string }).code === ErrorCodes.CORRUPT_ARCHIVE ? brokenArchive() : error;
  }
};
