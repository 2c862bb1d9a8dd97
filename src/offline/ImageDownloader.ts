import { files } from '@/platform/files';
import { DirManager } from './DirManager';
import { downloadFile } from './downloadFile';

type Id = string | number;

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

type FindUrl = () => Promise<string | null>;
type Job = [to: string, findUrl: FindUrl];

/** One lost picture must not keep the others away, and the next download run tries it again. */
const fetchOnce = async ([to, findUrl]: Job): Promise<void> => {
  try {
    if (await files.exists(to)) return;
    const url = await findUrl();
    if (url) await downloadFile({ url, to, everyPercent: 100 }).promise;
  } catch {}
};

/** The paths are fixed before the first picture: the user may switch to another project meanwhile. */
const fetchAll = async (jobs: Job[]): Promise<void> => {
  for (const job of jobs) await fetchOnce(job);
};

const from =
  (url: string): FindUrl =>
  async () =>
    url;

/** Fetches pictures for work without a network, one at a time, and skips what is there already. */
export class ImageDownloader {
  private folders = new DirManager();

  private thumbnailJobs = (pictures: PictureSource[]): Job[] =>
    pictures.map(({ url, fileId, workspaceId }) => [
      this.folders.getImagePathById(fileId, workspaceId),
      from(url),
    ]);

  download(pictures: PictureSource[]): Promise<void> {
    return fetchAll(this.thumbnailJobs(pictures));
  }

  /** The pictures in full size, whose addresses `findUrl` asks from the server, then the small ones. */
  downloadBigImg(
    pictures: PictureSource[],
    findUrl: (fileId: string) => Promise<string | null>,
  ): Promise<void> {
    const fullSize = pictures
      .filter(({ fileId }) => fileId)
      .map(({ fileId }): Job => [this.folders.getOriginImagePathById(fileId), () => findUrl(String(fileId))]);
    return fetchAll([...fullSize, ...this.thumbnailJobs(pictures)]);
  }

  downloadModelImages(pictures: (ModelPictureSource | null | undefined)[]): Promise<void> {
    return fetchAll(
      pictures
        .filter(picture => !!picture)
        .map(({ url, fileId, projectVersionId, versionIndex }) => [
          this.folders.getModelImagePath(fileId, projectVersionId, versionIndex),
          from(url),
        ]),
    );
  }

  downloadModelThumbnail(url: string, fileId: Id, versionId: Id, versionIndex: Id): Promise<void> {
    return fetchOnce([this.folders.getModelImagePath(fileId, versionId, versionIndex), from(url)]);
  }

  isDocModelImgExist(workspaceId: Id, fileId: Id, size?: string, versionIndex?: Id): Promise<boolean> {
    return files.exists(this.folders.getDocModelThumbnailUrl(workspaceId, fileId, size, versionIndex));
  }

  downloadDocModelImg(
    url: string,
    workspaceId: Id,
    fileId: Id,
    size?: string,
    versionIndex?: Id,
  ): Promise<void> {
    const path = this.folders.getDocModelThumbnailUrl(workspaceId, fileId, size, versionIndex);
    return fetchOnce([path, from(url)]);
  }

  downloadMarkupImg(url: string, containerId: Id, markupId: Id): Promise<void> {
    return fetchOnce([this.folders.getMarkupImagePath(containerId, markupId), from(url)]);
  }
}
