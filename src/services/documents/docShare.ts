/*
 * Has the server create a share for one file and puts the answer together with the ids from the
 * question.
 */
import { buildShareUrl, createDocShare, type ShareOptions } from '@/api/documents';
import type { Id } from '@/core/types';

export interface DocShareInfo {
  containerId: Id;
  fileId: Id;
  title: string;
  token: string;
  /** Shown to the recipients next to the link. */
  password: string;
  creatorName: string;
  expireTime: number;
}

export const generateShareToken = async (
  containerId: Id,
  fileId: Id,
  options?: ShareOptions,
): Promise<DocShareInfo> => {
  const { data } = await createDocShare(containerId, fileId, options);
  // Picked by name, so that nothing else in the answer reaches the callers; a new field must be
  // added here and in `DocShareInfo`.
  const { title, token, password, creatorName, expireTime } = data;
  return { containerId, fileId, title, token, password, creatorName, expireTime };
};

export const buildDocShareUrl = buildShareUrl;
