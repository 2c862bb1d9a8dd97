/*
 * Reads and changes the user's favourites; the listed entries are dated by createTime.
 */
import * as api from '@/api/documents';
import type { Id } from '@/core/types';
import { toBinEntries } from './binEntries';
import type { DocFileItem } from './docsListService';

/** The user's own marks on files of a version. */
export const getFavoritesDocFile = async (containerId: Id): Promise<DocFileItem[]> =>
  toBinEntries((await api.getFavoritesDocFile(containerId)).data, record => record.createTime);

/**
 * Both resolve to the API's own answer, without the toBatchResult step that the trash calls have.
 */
export const favoritesDocFileBatch = api.favoritesDocFileBatch;
export const cancelFavoritesDocFileBatch = api.cancelFavoritesDocFileBatch;
