import { askTwice } from '@/core/askTwice';
import { BASE_UPLOAD_URL, BASE_URL } from '@/core/config';
import { type RequestError, type RequestOptions, readOwnText } from '@/core/http';
import { storage } from '@/core/storage';
import type { AttachmentRef, TenantId } from '@/core/types';
import { deviceEvents } from '@/platform/deviceEvents';
import { type HttpResponse, http, type Transfer } from '@/platform/http';
import type { MultipartPart } from '@/platform/MultipartPart';
import { sendJSON } from './sendJSON';
import { tenantHeader } from './tenantHeader';

const PROGRESS_MS = 200;

export interface AttachmentFile {
  name: string;
  /** A file that has one lies on the server. */
  objectId: string;
  extension: string;
  digest: string;
  length: number;
  uploadTime: number;
  /** Documents only: their folder and their revision. */
  parentId?: string | number;
  versionIndex?: number;
}

/** What the photo and file rows hold: picked on the phone (`path`) or in a browser (`file`), or uploaded before. */
export interface PickedFile extends Partial<AttachmentFile> {
  name: string;
  length: number;
  md5?: string | null;
  path?: string;
  file?: Blob;
  takenAt?: number;
  url?: string;
  thumbUrl?: string;
  /** Names the upload to whoever shows its progress. */
  randomKey?: string | number;
}

export type UploadBody = Pick<PickedFile, 'name' | 'file' | 'path'>;

interface UploadAnswer {
  message: string;
  data?: Record<string, string & number>;
}

const toAttachmentFile = ({ data }: UploadAnswer): AttachmentFile | null =>
  data?.name
    ? {
        name: data.name,
        objectId: data.id ?? data.fileId,
        extension: data.extension ?? data.suffix,
        digest: data.digest,
        length: data.length,
        uploadTime: data.createTime,
        parentId: data.parentId,
        versionIndex: data.versionIndex,
      }
    : null;

const readAnswer = async (response: HttpResponse): Promise<UploadAnswer> => {
  const text = await readOwnText(response);
  try {
    return JSON.parse(text);
  } catch {
    return { message: text || response.statusText || '服务器错误' };
  }
};

const filePart = (name: string, { name: filename, file, path }: UploadBody): MultipartPart =>
  file ? { name, filename, file } : { name, filename, path: path?.replace(/^file:\/\//, '') };

const startUpload = (path: string, operationCode: string, parts: MultipartPart[]): Transfer =>
  http.transfer(
    'POST',
    `${BASE_UPLOAD_URL}${path}?operationCode=${encodeURIComponent(operationCode)}`,
    {},
    parts,
  );

/** The server hands out a code for the file; who knows it may upload without signing in. */
export const operationCode = (
  name: string,
  length: number | string,
  digest?: string | null,
  tenantId?: TenantId,
  options?: RequestOptions,
) =>
  sendJSON<{ data: string }>(
    'POST',
    '/tolvex/attachment/operationCode',
    { name, length: Number.parseInt(String(length), 10), digest: digest ?? name },
    { ...options, ...tenantHeader(tenantId) },
  );

export const uploadFileBlob = async (
  key: PickedFile['randomKey'],
  body: UploadBody,
  code: string,
  onProgress?: (sent: number, total: number) => void,
): Promise<AttachmentFile | null> => {
  const transfer = startUpload('/trell/v1/insecure/objects', code, [filePart('uploaded_file', body)]);
  transfer.uploadProgress(PROGRESS_MS, (sent, total) => {
    transfer.onProgress?.(sent, total);
    onProgress?.(sent, total);
  });
  deviceEvents.emit('uploadProcessStart', key, transfer, () => transfer.cancel());
  const response = await transfer;
  const answer = await readAnswer(response);
  // With the response, so that a refusal can be told from a lost connection.
  if (answer.message !== 'success')
    throw Object.assign(new Error(`上传失败：${answer.message}`), { response });
  transfer.onFinish?.();
  return toAttachmentFile(answer);
};

export interface DocUploadOptions {
  onStart?(transfer: Transfer): void;
  onProgress?(sent: number, total: number, transfer: Transfer): void;
  /** Its owner may cancel it at any time. */
  item?: { isCancel?: boolean };
}

const sendDocument = async (transfer: Transfer, { onProgress, item }: DocUploadOptions) => {
  const cancelled = new Promise<never>((_, reject) => {
    transfer.uploadProgress(PROGRESS_MS, (sent, total) => {
      if (!item?.isCancel) return onProgress?.(sent, total, transfer);
      transfer.cancel();
      reject(new Error('canceled! 100'));
    });
  });
  const response = await Promise.race([transfer, cancelled]);
  const answer = await readAnswer(response);
  if (item?.isCancel) throw new Error('canceled! 101');
  if (answer.message !== 'success')
    throw Object.assign(new Error(`上传失败(100)：${answer.message}`), { response });
  return toAttachmentFile(answer);
};

/** The upload into the document store; nothing is answered for a file that the server left unnamed. */
export const docUploadFileBlob = async (
  body: UploadBody,
  code: string,
  options: DocUploadOptions = {},
): Promise<AttachmentFile | null> => {
  if (options.item?.isCancel) throw new Error('canceled!');
  const transfer = startUpload('/strova/v4/insecure/operationCode/files', code, [
    filePart('filepond', body),
    { name: 'filepond', data: JSON.stringify({ operationCode: code }) },
  ]);
  options.onStart?.(transfer);
  try {
    return await sendDocument(transfer, options);
  } catch (error) {
    const { message, response } = error as RequestError;
    throw Object.assign(new Error(`上传失败(101)：${message}`), { response });
  }
};

const upload = async (picked: PickedFile, tenantId?: TenantId): Promise<void> => {
  const { name, length, md5, file, path, randomKey } = picked;
  const { data } = await operationCode(name, length, file ? null : md5, tenantId);
  const uploaded = await uploadFileBlob(randomKey, { name, file, path }, data.data);
  if (!uploaded?.objectId) throw new Error(`上传失败！${name}`);
  Object.assign(picked, uploaded);
  delete picked.file;
};

const running = new WeakMap<PickedFile, Promise<void>>();

const start = (picked: PickedFile, tenantId?: TenantId): Promise<void> => {
  const transfer = upload(picked, tenantId).finally(() => running.delete(picked));
  running.set(picked, transfer);
  return transfer;
};

/** Waits for an upload that is under way, and tries anew when that one fails. */
const finish = (picked: PickedFile, tenantId?: TenantId): Promise<void> =>
  running.get(picked)?.catch(() => start(picked, tenantId)) ?? start(picked, tenantId);

/**
 * Uploads what is not on the server yet, and answers all files in their order. Each picked record is told
 * its `objectId` at once: when one file fails, the next try sends only what is missing.
 */
export const upLoadFiles = async <File extends PickedFile>(
  files: File[],
  tenantId?: TenantId,
  onProgress?: (done: number, total: number) => void,
): Promise<(File & AttachmentFile)[]> => {
  const waiting = files.filter(({ objectId }) => !objectId);
  let done = 0;
  const send = async (file: File) => {
    await finish(file, tenantId);
    done += 1;
    onProgress?.(done, waiting.length);
  };
  if (waiting.length > 0) onProgress?.(0, waiting.length);
  const results = await Promise.allSettled(waiting.map(send));
  const failure = results.find(result => result.status === 'rejected');
  if (failure) throw failure.reason;
  return files.map(file => ({ ...file }) as File & AttachmentFile);
};

/** How a record names a file that was uploaded for it. */
export const toAttachmentRef = (file: AttachmentFile, targetId: string | number): AttachmentRef => ({
  objectId: file.objectId,
  name: file.name,
  extension: file.extension,
  length: file.length,
  digest: file.digest,
  targetId,
  targetType: '',
  uploadId: '',
  uploadTime: file.uploadTime,
});

const readAddress = (text: string): string => {
  try {
    const { data } = JSON.parse(text);
    if (data) return data;
  } catch {
    // Some servers answer the bare address.
  }
  return text.replace(/"/g, '');
};

/** The address of a picture, or null when there is none to be had now. */
const findAddress = async (objectId: string, parameters: string): Promise<string | null> => {
  const token = storage.getLoginToken();
  const ask = async () => {
    const response = await http.request(
      `${BASE_URL}/tolvex/attachment/attachment/url?objectId=${encodeURIComponent(objectId)}${parameters}`,
      {
        headers: {
          'Content-Type': 'application/json;charset=utf-8',
          'X-Requested-With': 'XMLHttpRequest',
          ...(storage.isLogin() && {
            Authorization: `Bearer ${token}`,
            ...tenantHeader(storage.loadLastTenant()).headers,
          }),
        },
        credentials: 'include',
      },
    );
    const isFound = response.status !== undefined && response.status >= 200 && response.status < 300;
    if (!isFound) throw Object.assign(new Error(), { response });
    return readAddress(await readOwnText(response)) || null;
  };
  return askTwice(ask).catch(() => null);
};

/** For a preview on the screen. */
export const getBimFileUrl = (objectId: string) =>
  findAddress(objectId, '&thumbnail=true&thumbnailSize=preview');

export const getBimFileUrlThumbnail = (objectId: string, thumbnailSize?: string) =>
  findAddress(objectId, `&thumbnail=true${thumbnailSize ? `&thumbnailSize=${thumbnailSize}` : ''}`);

/** The picture in full size. */
export const getBimFileImageUrl = (objectId: string) => findAddress(objectId, '&thumbnail=false');
