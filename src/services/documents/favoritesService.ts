import * as api from '@/api/documents';
import { type DocBinEntry, toBinEntries } from './binEntries';

type Id = api.Id;

/** The user's own marks on files of a version. */
export const getFavoritesDocFile = async (containerId: Id): Promise<DocBinEntry[]> =>
  toBinEntries((await api.getFavoritesDocFile(containerId)).data, record => record.createTime);

export const favoritesDocFileBatch = api.favoritesDocFileBatch;
export const cancelFavoritesDocFileBatch = api.cancelFavoritesDocFileBatch;
