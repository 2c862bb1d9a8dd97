/*
 * Takes one revision of a model or drawing from the server to the device as an unpacked package.
 * Constructing the object starts the work: run finds the archive's address, transfers and unpacks
 * it, and only then has PackageProgress mark it as done. If the server has no finished package, it
 * is asked to build one and the run ends there, so a later start has to fetch it. A stop is a flag
 * that the steps check between their awaits. Side data such as the thumbnail and the bills may
 * fail without ending the download.
 */
import { isRefusal, readReason } from '@/core/http';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL } from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { DirManager } from '@/offline/DirManager';
import { downloadFile, partialOf } from '@/offline/downloadFile';
import { ImageDownloader } from '@/offline/ImageDownloader';
import type { ModelFile } from '@/offline/models/ModelFile';
import { ModelTreeManager } from '@/offline/models/ModelTreeManager';
import { safePathPart } from '@/offline/safePathPart';
import { files } from '@/platform/files';
import { unzip } from '@/platform/unzip';
import { copyViewerPage } from '@/platform/viewerPage';
import { BasicInfoManager } from '../basicData/BasicInfoManager';
import { getThumbnailUrl } from '../documents/docsRootService';
import { type FileStore, keepListed } from './fileTrees';
import { JsSdkManager } from './JsSdkManager';
import { ModelPannelTreeData } from './ModelPannelTreeData';
import { PackageProgress, type PackageType } from './PackageProgress';
import { createModelOfflineZip, getModelOfflineZipAddress, getModelOfflineZipStatus } from './packageApi';

/**
 * Shown when readReason finds nothing to tell in the error.
 */
const FAILED = '离线包下载失败，请稍后重试';

/** The archive's name in its address, which is also that of the one folder inside. */
const getName = (address: string): string => {
  // The query goes first, so a dot or slash in it can't count: "/a/pkg_12.zip?v=1.2" gives
  // "pkg_12.zip" and then "pkg_12". Decoding comes last, so an encoded slash can't cut the name
  // short before safePathPart gets it.
  const fileName = address.split('?')[0].split('/').at(-1) ?? '';
  const dot = fileName.lastIndexOf('.');
  return safePathPart(decodeURIComponent(dot < 0 ? fileName : fileName.slice(0, dot)));
};

/** One revision of a model or drawing on its way to the device. */
export class PackageDownload {
  private progress: PackageProgress;
  /**
   * Resolves after a stop, a request to build or a reported failure as well, so it doesn't prove
   * that the package is there.
   */
  readonly finished: Promise<void>;
  isStopped = false;
  /**
   * Stays 0 until transfer has started the download.
   */
  private jobId = 0;
  private folder: string;
  private trees = new ModelTreeManager();
  private basicInfo = new BasicInfoManager();
  private store: FileStore;

  constructor(
    private type: PackageType,
    private file: ModelFile,
    private versionId: Id,
  ) {
    this.folder = new DirManager().getModelPathByVersionIndex(versionId, file.versionIndex);
    const baseUrl = storage.docBaseUrl(type === 'model' ? DOCTYPE_MODEL : DOCTYPE_DRAWING);
    this.store = { projectId: storage.loadProject(), baseUrl };
    this.progress = new PackageProgress(type, file, versionId, this.folder);
    // Must come last: run reads the progress before its first await.
    this.finished = this.run();
  }

  /** Takes away the files of the half-done package; its rows are left to the caller. */
  stop(): void {
    // Set before the job is stopped, so that run takes the error that follows for a stop and
    // neither reports it nor touches the rows.
    this.isStopped = true;
    files.stopDownload(this.jobId);
  }

  private async run(): Promise<void> {
    const { manager, key } = this.progress;
    try {
      if (await manager.isDownloaded(key)) return;
      const address = await this.findAddress();
      if (!address || this.isStopped) return;
      const name = getName(address);
      await manager.names.setModelFileIdOfflineName(key, { name });
      // The page that offers the file finds it without that as well.
      await keepListed(this.basicInfo, this.store, this.versionId, this.file).catch(() => undefined);
      await this.fetchPackage(address, name);
    } catch (error) {
      if (this.isStopped) return;
      // Removes the download row and tells the listeners, but leaves the batch record from which
      // the package can be started again.
      await this.progress.giveUp();
      const reason = (await readReason(error)) ?? FAILED;
      Toast.whenUncovered(() => Toast.info(reason, 3));
    }
  }

  private get container(): Id {
    return this.file.workspaceId ?? this.versionId;
  }

  /** Some servers refuse to speak of a package that nobody has asked them to build. */
  private async findState() {
    try {
      return (await getModelOfflineZipStatus(this.file.fileId, this.container))?.data?.data;
    } catch (error) {
      // No state leads findAddress to ask for a build. Other errors, such as a lost connection,
      // must not do that and end the run.
      if (isRefusal(error)) return undefined;
      throw error;
    }
  }

  private async findAddress(): Promise<string | null> {
    const { fileId } = this.file;
    const state = await this.findState();
    // Also true when there is no state at all.
    if (state?.status !== 'success') {
      // Most servers build a package only for somebody who asks for it.
      const message = (await createModelOfflineZip(fileId, this.container))?.data?.message || 'success';
      Toast.info(message === 'success' ? '正在生成离线包，请稍后重试' : message, 3);
      return null;
    }
    const answer = await getModelOfflineZipAddress(fileId, state.databagVersion, this.container);
    return answer?.data?.data ?? null;
  }

  /** Nothing counts as downloaded before the package is unpacked and its page can be opened. */
  private async fetchPackage(address: string, name: string): Promise<void> {
    // The archive holds one folder called like itself, so "pkg_12.zip" unpacks beside itself into
    // "pkg_12".
    const [archive, target] = [`${this.folder}/${name}.zip`, `${this.folder}/${name}`];
    this.keepThumbnail().catch(() => undefined);
    try {
      const [bytes] = await Promise.all([this.transfer(address, archive), this.keepTree()]);
      // A stop can come while the tree is still being kept, after the transfer has ended.
      this.endIfStopped();
      await unzip(archive, this.folder, name);
      await copyViewerPage(target);
      new JsSdkManager().copyJsSdkToPath(target);
      // The last chance to stop: finish writes the row that makes the package count as downloaded.
      this.endIfStopped();
      await this.progress.finish(bytes);
    } catch (error) {
      // A half-unpacked folder must not stay behind under the final name.
      await files.unlink(target);
      throw error;
    } finally {
      await files.unlink(archive);
      // After a plain failure the partial file is left in place; only a stop removes it.
      if (this.isStopped) await files.unlink(partialOf(archive));
    }
    this.keepRecords().catch(() => undefined);
    // Awaited, unlike the bills, so that finished resolves only after this attempt. It runs after
    // finish, so the earlier revisions stay usable if the new one fails.
    await this.progress.manager.deleteEarlierRevisions(this.file, this.versionId).catch(() => undefined);
  }

  /** The bills that lie on the file. */
  private keepRecords(): Promise<void> {
    return this.type === 'model'
      ? this.basicInfo.downloadModelHistoryByItem(this.file, this.versionId)
      : this.basicInfo.downloadBlueprintHistoryByItem(this.file);
  }

  private endIfStopped(): void {
    // The message isn't shown: the error only leads through the clean-up in fetchPackage to run,
    // which returns quietly once stopped.
    if (this.isStopped) throw new Error('canceled');
  }

  private async transfer(url: string, to: string): Promise<number> {
    this.endIfStopped();
    let begun: Promise<void> | undefined;
    this.progress.announce();
    const download = downloadFile({
      url,
      to,
      keepsHalf: true,
      everyPercent: 7,
      begin: ({ jobId, contentLength }) => {
        // A late callback must not write rows again after a stop. The promise is held for the
        // await below.
        if (!this.isStopped) begun = this.progress.begin(jobId, to, contentLength);
      },
      progress: ({ bytesWritten, contentLength }) => {
        if (!this.isStopped) this.progress.advance(bytesWritten, contentLength);
      },
    });
    this.jobId = download.jobId;
    const { bytesWritten } = await download.promise;
    // The batch record must be written before finish deletes it, or it would outlive the finished
    // download.
    await begun;
    return bytesWritten;
  }

  private async keepTree(): Promise<void> {
    // Drawings have no component tree to keep.
    if (this.type !== 'model') return;
    const revision = [this.versionId, this.file.fileId, this.file.versionIndex] as const;
    await this.trees.update(...revision, await ModelPannelTreeData.getModelTreeData(...revision));
  }

  /** Asking for the picture online also keeps it. */
  private async keepThumbnail(): Promise<void> {
    const picture = [this.versionId, this.file.fileId, 'LARGE', this.file.versionIndex] as const;
    if (!(await new ImageDownloader().isDocModelImgExist(...picture))) await getThumbnailUrl(...picture);
  }
}
