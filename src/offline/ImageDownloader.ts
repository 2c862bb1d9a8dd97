import type { Id } from '@/core/types';
import { withinLimit } from '@/core/withinLimit';
import { files } from '@/platform/files';
import { DirManager } from './DirManager';
import { downloadFile } from './downloadFile';

export interface PictureSource {
  url: string;
  fileId: Id;
  workspaceId?: Id;
}

export interface ModelPictureSource {
  url: string;
  fileId: Id;
  projectVersionId: Id;
  versionIndex: Id;
}

/** For one picture, also over a weak signal. */
const LONGEST_MS = 120_000;

type FindUrl = () => Promise<string | null>;
type FindPhotoUrl = (photoId: string) => Promise<string | null>;
type Job = [to: string, findUrl: FindUrl];

const fetchNow = async ([to, findUrl]: Job): Promise<boolean> => {
  try {
    if (await files.exists(to)) return true;
    const url = await withinLimit(findUrl());
    if (!url) return false;
    const { jobId, promise } = downloadFile({ url, to, everyPercent: 100, isPicture: true });
    await withinLimit(promise, LONGEST_MS, () => files.stopDownload(jobId));
    return true;
  } catch {
    return false;
  }
};

/** By path: two transfers into one file would destroy each other's work. */
const underWay = new Map<string, Promise<boolean>>();

/**
 * Answers whether the picture is there. One lost picture must not keep the others away, and the next download
 * run tries it again.
 */
const fetchOnce = (job: Job): Promise<boolean> => {
  const [to] = job;
  const fetching = underWay.get(to) ?? fetchNow(job).finally(() => underWay.delete(to));
  underWay.set(to, fetching);
  return fetching;
};

const fetchAll = async (jobs: Job[]): Promise<boolean> => {
  let isComplete = true;
  for (const job of jobs) isComplete = (await fetchOnce(job)) && isComplete;
  return isComplete;
};

const from =
  (url: string): FindUrl =>
  async () =>
    url;

/**
 * Fetches pictures for work without a network, one at a time, and skips what is there already. They come to the
 * project that was current when it was made.
 */
export class ImageDownloader {
  private folders = new DirManager(new DirManager().getProjectPath());

  async download(pictures: PictureSource[]): Promise<void> {
    await fetchAll(
      pictures.map(({ url, fileId, workspaceId }) => [
        this.folders.getImagePathById(fileId, workspaceId),
        from(url),
      ]),
    );
  }

  /** Photos of bills, small and in full size, whose addresses have to be asked for. Answers how many are missing. */
  async downloadBigImg(
    photoIds: string[],
    findUrl: FindPhotoUrl,
    findSmallUrl: FindPhotoUrl,
  ): Promise<number> {
    let missing = 0;
    for (const id of photoIds) {
      const isThere = await fetchAll([
        [this.folders.getImagePathById(id), () => findSmallUrl(id)],
        [this.folders.getOriginImagePathById(id), () => findUrl(id)],
      ]);
      if (!isThere) missing += 1;
    }
    return missing;
  }

  async downloadModelImages(pictures: (ModelPictureSource | null | undefined)[]): Promise<void> {
    await fetchAll(
      pictures
        .filter(picture => !!picture)
        .map(({ url, fileId, projectVersionId, versionIndex }) => [
          this.folders.getModelImagePath(fileId, projectVersionId, versionIndex),
          from(url),
        ]),
    );
  }

  async downloadModelThumbnail(url: string, fileId: Id, versionId: Id, versionIndex: Id): Promise<void> {
    await fetchOnce([this.folders.getModelImagePath(fileId, versionId, versionIndex), from(url)]);
  }

  isDocModelImgExist(workspaceId: Id, fileId: Id, size?: string, versionIndex?: Id): Promise<boolean> {
    return files.exists(this.folders.getDocModelThumbnailUrl(workspaceId, fileId, size, versionIndex));
  }

  async downloadDocModelImg(
    url: string,
    workspaceId: Id,
    fileId: Id,
    size?: string,
    versionIndex?: Id,
  ): Promise<void> {
    const path = this.folders.getDocModelThumbnailUrl(workspaceId, fileId, size, versionIndex);
    await fetchOnce([path, from(url)]);
  }

  async downloadMarkupImg(url: string, containerId: Id, markupId: Id): Promise<void> {
    await fetchOnce([this.folders.getMarkupImagePath(containerId, markupId), from(url)]);
  }
}
