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
