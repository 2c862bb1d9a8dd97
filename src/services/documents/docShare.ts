import { buildShareUrl, createDocShare } from '@/api/documents';

type Id = string | number;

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

export const generateShareToken = async (containerId: Id, fileId: Id): Promise<DocShareInfo> => {
  const { title, token, password, creatorName, expireTime } = (await createDocShare(containerId, fileId))
    .data;
  return { containerId, fileId, title, token, password, creatorName, expireTime };
};

export const buildDocShareUrl = buildShareUrl;
