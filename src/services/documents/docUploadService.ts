import { type AttachmentFile, docUploadFileBlob } from '@/api/attachment';
import { getDocsFilesUploadOperateCode as requestOperateCode } from '@/api/documents';
import { type Asker, besideOthers } from '@/core/http';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { Toast } from '@/framework/Toast';
import type { Transfer } from '@/platform/http';

/** Tells how far a transfer is; the handle cancels it. */
export interface TransferFollower<Handle> {
  onStart?(total: number, handle: Handle): void;
  onProgress?(done: number, total: number, handle: Handle): void;
  /** Its owner may cancel the transfer at any time. */
  item?: { isCancel?: boolean };
  /** In whose name; else it is whoever is signed in. */
  asker?: Asker;
}

export interface DocUploadRequest extends TransferFollower<Transfer> {
  versionId?: Id;
  projectId?: Id;
  parentId?: Id;
  name: string;
  size: number;
  /** A file of the browser; on phones `path`. */
  file?: Blob;
  path?: string;
  baseUrl?: string;
  /** Chooses the tree where there is no `baseUrl`. */
  docType?: number;
}

export const INVALID_REQUEST = '参数无效！';
export const NO_ADDRESS = '没有获取到有效的下载地址！';

/** A request that lacks something is never sent. */
export const requireAll = (...values: unknown[]): void => {
  if (values.every(Boolean)) return;
  Toast.fail(INVALID_REQUEST);
  throw new Error(INVALID_REQUEST);
};

const getOperateCode = async (request: DocUploadRequest): Promise<string> => {
  const { versionId, projectId, parentId, name, size, baseUrl, docType, asker } = request;
  requireAll(versionId, projectId, parentId, name, size);
  const place = { parentId, fileName: name, size };
  const base = baseUrl || storage.docBaseUrl(Number(docType));
  // Another project's upload may be asking at the same moment.
  const answer = await besideOthers(() =>
    requestOperateCode(versionId as Id, projectId as Id, base, place, { asker }),
  );
  const code = answer.data?.data;
  if (!code) throw new Error(NO_ADDRESS);
  return code;
};

export const docUpLoadFile = async (request: DocUploadRequest): Promise<AttachmentFile | null> => {
  const { name, file, path, onStart, onProgress, item } = request;
  const code = await getOperateCode(request);
  return docUploadFileBlob(file ? { name, file } : { name, path }, code, {
    item,
    onStart: transfer => onStart?.(0, transfer),
    onProgress,
  });
};

export const cancelUpload = (transfer?: Transfer | null): void => transfer?.cancel();
