import type { Id } from '@/core/types';
import { filesUnder, type ModelFile, packageKey, revisionsOf } from './ModelFile';

/** The sizes in megabytes of the packages on the device, by package key. */
export type DownloadedSizes = ReadonlyMap<string, number>;

/** A listed file with its newest revision on the device. */
export interface DownloadedFile extends ModelFile {
  curIndex?: number;
  /** The revision whose thumbnail stands for the file. */
  imgInfo?: { fileId: Id; versionId: Id; versionIndex: number };
}

export const newestRevision = (file: ModelFile, versionId: Id, sizes: DownloadedSizes): number | undefined =>
  revisionsOf(file).find(index => sizes.has(packageKey(file.fileId, versionId, index)));

export interface UpdateState {
  isDownloaded: boolean;
  isNeedUpdate: boolean;
}

export const NOT_DOWNLOADED: UpdateState = { isDownloaded: false, isNeedUpdate: false };

/** With the newest downloaded revision, else the current one. */
export const findUpdate = (
  file: ModelFile,
  versionId: Id,
  sizes: DownloadedSizes,
): UpdateState & { versionIndex: number } => {
  const newest = newestRevision(file, versionId, sizes);
  if (newest === undefined) return { ...NOT_DOWNLOADED, versionIndex: file.versionIndex };
  return { isDownloaded: true, isNeedUpdate: newest < file.versionIndex, versionIndex: newest };
};

export const sizeOfRevisions = (file: ModelFile, versionId: Id, sizes: DownloadedSizes): number =>
  sum(revisionsOf(file).map(index => sizes.get(packageKey(file.fileId, versionId, index)) ?? 0));

export const sizeOfNewestRevision = (file: ModelFile, versionId: Id, sizes: DownloadedSizes): number =>
  revisionsOf(file)
    .map(index => sizes.get(packageKey(file.fileId, versionId, index)) ?? 0)
    .find(size => size > 0) ?? 0;

/** Of the entries the files on the device, and the folders that hold any. */
export const keepDownloaded = (
  entries: ModelFile[],
  tree: ModelFile[],
  versionId: Id,
  sizes: DownloadedSizes,
): DownloadedFile[] => {
  const isDownloaded = (file: ModelFile) => newestRevision(file, versionId, sizes) !== undefined;
  return entries.flatMap((entry): DownloadedFile[] => {
    if (entry.folder) return filesUnder(entry.fileId, tree).some(isDownloaded) ? [entry] : [];
    const curIndex = newestRevision(entry, versionId, sizes);
    if (curIndex === undefined) return [];
    return [{ ...entry, curIndex, imgInfo: { fileId: entry.fileId, versionId, versionIndex: curIndex } }];
  });
};

export const sum = (numbers: number[]): number => numbers.reduce((total, number) => total + number, 0);

/** "2.50" of 2.5; what is no number stays as it is. */
export const changeTwoDecimalF = (value: string | number): string => {
  const number = Number.parseFloat(String(value));
  return Number.isNaN(number) ? String(value) : (Math.round(number * 100) / 100).toFixed(2);
};
