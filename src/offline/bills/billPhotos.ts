import type { BillFile } from '@/core/billTypes';
import { hex_md5 } from '@/framework/digest';
import { files } from '@/platform/files';

const FOLDER = 'bills';

/** A system update can move the app's folders, so a photo is known by its path below `lastingRoot`. */
interface StoredPhoto extends BillFile {
  storedPath: string;
}

const isStored = (value: unknown): value is StoredPhoto =>
  typeof (value as StoredPhoto | null)?.storedPath === 'string';

const toPath = (storedPath: string) => `${files.lastingRoot}/${storedPath}`;

/** Whether a photo lies where those of stored bills do. */
export const isKept = ({ path }: BillFile): boolean => !!path?.startsWith(toPath(`${FOLDER}/`));

export const toStoredPath = (path: string): string => path.slice(files.lastingRoot.length + 1);

/** What the server has of a photo. One that was chosen here keeps its key in each copy that a bill makes of it. */
export const uploadOf = (
  { path = '', randomKey = '' }: BillFile,
  uploads: Record<string, BillFile> = {},
): BillFile | undefined => uploads[randomKey] ?? uploads[toStoredPath(path)];

let copies = 0;

const newStoredPath = (name = '') => {
  copies += 1;
  const extension = /\.\w{1,8}$/.exec(name)?.[0] ?? '';
  return `${FOLDER}/${hex_md5(`${Date.now()} ${copies} ${Math.random()}`)}${extension}`;
};

const keepPhoto = async (photo: BillFile, made: string[]): Promise<BillFile> => {
  const { path, url, file, ...rest } = photo;
  const source = path ?? url;
  if (!source || (photo.objectId && !path)) return { ...rest, ...(url ? { url } : {}) };
  if (isKept(photo)) return { ...rest, storedPath: toStoredPath(source) } as StoredPhoto;
  const storedPath = newStoredPath(photo.name);
  made.push(storedPath);
  try {
    await files.copy(source.replace(/^file:\/\//, ''), toPath(storedPath));
  } catch (error) {
    // The server has it; only here it does not show.
    if (photo.objectId) return rest;
    throw error;
  }
  return { ...rest, storedPath } as StoredPhoto;
};

export const deletePhotos = async (storedPaths: string[]): Promise<void> => {
  for (const storedPath of storedPaths) await files.unlink(toPath(storedPath));
};

/** A body with photos, and perhaps records with photos of their own. */
export interface WithPhotos {
  files?: BillFile[] | null;
  records?: unknown;
}

const keepAll = async <Body extends WithPhotos>(body: Body, made: string[]): Promise<Body> => {
  const kept = { ...body };
  if (body.files) {
    kept.files = [];
    for (const photo of body.files) kept.files.push(await keepPhoto(photo, made));
  }
  if (Array.isArray(body.records)) {
    const records: WithPhotos[] = [];
    for (const record of body.records) records.push(await keepAll(record, made));
    kept.records = records;
  }
  return kept;
};

/**
 * The body with the photos that have reached the server since its page was opened as they are there: their files
 * may have gone from this device.
 */
export const withUploads = <Body extends WithPhotos>(
  body: Body,
  uploads: Record<string, BillFile> = {},
): Body => ({
  ...body,
  ...(body.files && { files: body.files.map(file => (isStored(file) && uploads[file.storedPath]) || file) }),
  ...(Array.isArray(body.records) && {
    records: body.records.map((record: WithPhotos) => withUploads(record, uploads)),
  }),
});

/**
 * Copies the photos of a body to where they last, since the camera's files and the album's can vanish before
 * they are sent. When `save` fails, the copies go again.
 */
export const withKeptPhotos = async <Body extends WithPhotos, Result>(
  body: Body,
  save: (body: Body) => Promise<Result>,
): Promise<Result> => {
  const made: string[] = [];
  try {
    return await save(await keepAll(body, made));
  } catch (error) {
    // What went wrong before is what the user has to know.
    await deletePhotos(made).catch(() => undefined);
    throw error;
  }
};

const revive = (_key: string, value: unknown) => {
  if (!isStored(value)) return value;
  const { storedPath, ...photo } = value;
  const path = toPath(storedPath);
  return { ...photo, path, url: files.address(path) };
};

/** Reads a stored bill; its photos have the paths of today. */
export const parseWithPhotos = <Value>(text: string): Value =>
  text.includes('"storedPath"') ? JSON.parse(text, revive) : JSON.parse(text);

/** The photos of the server that a row names, also within the text of another row that it holds. */
export const objectsIn = (text: string): string[] =>
  [...text.matchAll(/objectId\\*":\\*"?([^"\\,}]+)/g)].map(([, objectId]) => objectId);

/** The stored photos that a row names. */
export const photosIn = (text: string): string[] => [
  ...new Set([...text.matchAll(/"storedPath":"([^"]+)"/g)].map(([, storedPath]) => storedPath)),
];
