import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL } from '@/framework/constants';
import { files } from '@/platform/files';
import { localServer } from '@/platform/localServer';
import { copyViewerPage } from '@/platform/viewerPage';
import { BasicDataCache } from '../BasicDataCache';
import { DbSchema } from '../DbSchema';
import { DirManager } from '../DirManager';
import { BlueprintOfflineNameTable, ModelOfflineNameTable } from '../ModelOfflineNameTable';
import { safePathPart } from '../safePathPart';
import {
  changeTwoDecimalF,
  type DownloadedFile,
  type DownloadedSizes,
  findUpdate,
  keepDownloaded,
  NOT_DOWNLOADED,
  newestRevision,
  sizeOfNewestRevision,
  sizeOfRevisions,
  sum,
  type UpdateState,
} from './downloadedFiles';
import { addUp, type FolderProgress, tellFolder } from './folderProgress';
import { childrenOf, filesUnder, type ModelFile, packageKey, revisionsOf } from './ModelFile';
import { ModelTreeManager } from './ModelTreeManager';
import { type ModelDownloadState, PackageTable } from './PackageTable';

interface Version {
  versionId: Id;
  released?: boolean;
}

interface ManagerOptions {
  docType?: number;
  /** Menus can lead to a document tree of their own. */
  baseUrl?: string;
}

/** By table: those of which it is known that their packages are there. */
const checked = new Map<string, Promise<void>>();

/** Answers what of the current project's models is on the device. Made anew for each use. */
export class ModelManagerBase extends PackageTable {
  readonly names: ModelOfflineNameTable;
  private baseUrl: string;
  private projectId = storage.loadProject();
  private cache = new BasicDataCache();
  private trees = new ModelTreeManager();
  private projectPath = new DirManager().getProjectPath();

  constructor({ docType = DOCTYPE_MODEL, baseUrl = storage.docBaseUrl(docType) }: ManagerOptions = {}) {
    const isDrawing = docType === DOCTYPE_DRAWING;
    super(isDrawing ? DbSchema.getBlueprintName() : DbSchema.getModelName());
    this.names = isDrawing ? new BlueprintOfflineNameTable() : new ModelOfflineNameTable();
    this.baseUrl = baseUrl;
  }

  async queryByKey(key: string): Promise<ModelDownloadState | null> {
    await this.checkOnce();
    return super.queryByKey(key);
  }

  async getSizes(): Promise<DownloadedSizes> {
    await this.checkOnce();
    return super.getSizes();
  }

  /** While the app was closed, the system may have taken its space back without a word. */
  private checkOnce(): Promise<void> {
    const check = checked.get(this.tableName) ?? this.forgetLostPackages();
    checked.set(this.tableName, check);
    return check;
  }

  private async forgetLostPackages(): Promise<void> {
    for (const { key, fileId, projectVersionId } of await this.getDownloaded()) {
      const revision = Number(key.slice(key.lastIndexOf('_') + 1));
      if (!(await this.isPresent(fileId, projectVersionId, revision))) await this.delete(key);
    }
  }

  /** All folders and files of a version, as they were last seen online. */
  async getTree(versionId: Id | undefined): Promise<ModelFile[]> {
    return (await this.cache.getModelList(this.projectId, versionId, this.baseUrl)) ?? [];
  }

  getLatestVersionId(): Id | undefined {
    return storage.getLatestVersionId(this.projectId, this.baseUrl);
  }

  /** The versions met so far, newest first. */
  getProjectVersionList(): Id[] {
    const known: Id[] = JSON.parse(storage.getVersionIdArrStr(this.projectId, this.baseUrl) ?? '[]');
    return known.reverse();
  }

  private async getReleasedVersions(): Promise<Version[]> {
    const versions: Version[] = await this.cache.getModelVersionsJson(this.projectId, this.baseUrl);
    return versions.filter(({ released }) => released === true);
  }

  /** In the newest version that has the file on the device or on its way. */
  async getFileSize(fileId: Id): Promise<string | 0> {
    for (const versionId of this.getProjectVersionList()) {
      const file = (await this.getTree(versionId)).find(entry => isSameId(entry.fileId, fileId));
      const state = file && (await this.findState(file, versionId));
      if (state) return state.size;
    }
    return 0;
  }

  private async sizeOfFolder(folderId: Id, versionId: Id, measure: typeof sizeOfRevisions) {
    const list = filesUnder(folderId, await this.getTree(versionId));
    const sizes = await this.getSizes();
    return list.length > 0 ? changeTwoDecimalF(sum(list.map(file => measure(file, versionId, sizes)))) : 0;
  }

  /** With every downloaded revision of its files. */
  getAllDownloadedFolderSize(folderId: Id, versionId: Id): Promise<string | 0> {
    return this.sizeOfFolder(folderId, versionId, sizeOfRevisions);
  }

  /** With the newest downloaded revision of each file. */
  getDownloadedFolderSize(folderId: Id, versionId: Id): Promise<string | 0> {
    return this.sizeOfFolder(folderId, versionId, sizeOfNewestRevision);
  }

  private findStates(folderId: Id, versionId: Id, tree: ModelFile[]) {
    return Promise.all(filesUnder(folderId, tree).map(file => this.findState(file, versionId)));
  }

  /** How far a folder of the latest version is; null when it holds no file. */
  async isFolderDownloaded(folderId: Id): Promise<FolderProgress | null> {
    const versionId = this.getLatestVersionId() ?? '';
    const states = await this.findStates(folderId, versionId, await this.getTree(versionId));
    return states.length > 0 ? addUp(states) : null;
  }

  /** Tells how far each folder of the latest version is. */
  async sendFolderEmmiter(): Promise<void> {
    const versionId = this.getLatestVersionId() ?? '';
    const tree = await this.getTree(versionId);
    for (const folder of tree.filter(entry => entry.folder)) {
      tellFolder(folder, versionId, await this.findStates(folder.fileId, versionId, tree));
    }
  }

  async getDownloadedModelListByVersion(versionId: Id): Promise<DownloadedFile[]> {
    const tree = await this.getTree(versionId);
    return keepDownloaded(tree, tree, versionId, await this.getSizes());
  }

  /** The downloaded children of a folder, each file as its newest downloaded revision. */
  async getDownloadedModelListByVersionAndFileId(
    folderId: Id,
    versionId: Id,
  ): Promise<{ data: DownloadedFile[] }> {
    const tree = await this.getTree(versionId);
    const children = keepDownloaded(childrenOf(folderId, tree), tree, versionId, await this.getSizes());
    const data = children.map(({ curIndex, ...file }) => ({
      ...file,
      versionIndex: curIndex ?? file.versionIndex,
    }));
    return { data };
  }

  /** Each file once, from the newest released version in which it is downloaded. */
  async getDownloadedModelList(): Promise<DownloadedFile[]> {
    const found = new Map<string, DownloadedFile>();
    for (const { versionId } of (await this.getReleasedVersions()).reverse()) {
      for (const file of await this.getDownloadedModelListByVersion(versionId)) {
        found.delete(String(file.fileId));
        found.set(String(file.fileId), file);
      }
    }
    return [...found.values()];
  }

  /** The version to open first: one with a downloaded file, else the first. */
  async getDefaultVersion<Known extends Version>(versions: Known[] | null): Promise<Known | null> {
    const sizes = await this.getSizes();
    for (const version of versions ?? []) {
      const { versionId } = version;
      const tree = await this.getTree(versionId);
      if (tree.some(file => !file.folder && newestRevision(file, versionId, sizes))) return version;
    }
    return versions?.[0] ?? null;
  }

  async isModelUpdateByVersionIndex(file: ModelFile, versionId: Id): Promise<ReturnType<typeof findUpdate>> {
    return findUpdate(file, versionId, await this.getSizes());
  }

  /** Answers for the first file below the folder that needs an update. */
  async isModelFolderUpdateByVersionIndex(folderId: Id, versionId: Id): Promise<UpdateState> {
    const sizes = await this.getSizes();
    const list = filesUnder(folderId, await this.getTree(versionId));
    const states = list.map(file => findUpdate(file, versionId, sizes));
    return states.find(({ isNeedUpdate }) => isNeedUpdate) ?? NOT_DOWNLOADED;
  }

  async isListHasUpdateByVersion(
    versionId: Id,
    rows: { value: ModelFile }[],
  ): Promise<{ isNeedUpdate: boolean }> {
    for (const { value } of rows) {
      const { isNeedUpdate } = value.folder
        ? await this.isModelFolderUpdateByVersionIndex(value.fileId, versionId)
        : await this.isModelUpdateByVersionIndex(value, versionId);
      if (isNeedUpdate) return { isNeedUpdate };
    }
    return { isNeedUpdate: false };
  }

  /** By the packages on the device, whatever the rows say. */
  async isNeedUpdate(file: ModelFile): Promise<UpdateState> {
    const isPresentIn = (versionId: Id) => this.isPresent(file.fileId, versionId, file.versionIndex);
    const latest = this.getLatestVersionId();
    if (latest !== undefined && (await isPresentIn(latest)))
      return { isDownloaded: true, isNeedUpdate: false };
    for (const versionId of this.getProjectVersionList().filter(id => !isSameId(id, latest))) {
      if (await isPresentIn(versionId)) return { isDownloaded: true, isNeedUpdate: file.versionIndex > 1 };
    }
    return NOT_DOWNLOADED;
  }

  private async isPresent(fileId: Id, versionId: Id, versionIndex: number): Promise<boolean> {
    const path = await this.findPackage(fileId, versionId, versionIndex);
    return path !== null && files.exists(`${path}/index.html`);
  }

  /** Where the package lies; null when it was never fetched. */
  private async findPackage(fileId: Id, versionId: Id, versionIndex: number): Promise<string | null> {
    const name = await this.names.getModelFileIdOfflineName(packageKey(fileId, versionId, versionIndex));
    const folder = `${this.projectPath}/bimModel/${safePathPart(versionId)}/${versionIndex}`;
    return name ? `${folder}/${safePathPart(name)}` : null;
  }

  /** To be told when this revision of a file has come: nothing opens the earlier ones of the version any more. */
  async deleteEarlierRevisions(file: ModelFile, versionId: Id): Promise<void> {
    for (const index of revisionsOf(file).slice(1)) {
      const key = packageKey(file.fileId, versionId, index);
      if (!(await this.isDownloaded(key))) continue;
      const path = await this.findPackage(file.fileId, versionId, index);
      // In this order, since a row without a package is found at the next start.
      if (path) await files.unlink(path);
      await this.delete(key);
      await this.trees.delete(versionId, file.fileId, index);
    }
  }

  /** The package's page on the device's own server. */
  private async findPage(fileId: Id, versionId: Id, versionIndex: number): Promise<string | null> {
    const path = await this.findPackage(fileId, versionId, versionIndex);
    if (!path || !(await files.exists(`${path}/index.html`))) return null;
    // It came with the app that fetched the package. Where there is no room for a newer one, it still opens.
    await copyViewerPage(path).catch(() => undefined);
    const parts = path.slice(files.cacheRoot.length + 1).split('/');
    return `${localServer.ROOT_URL}${parts.map(encodeURIComponent).join('/')}/index.html`;
  }

  async getDownloadOfflineAppUrl(fileId: Id, versionId: Id): Promise<string | null> {
    const file = (await this.getTree(versionId)).find(entry => isSameId(entry.fileId, fileId));
    const versionIndex = file && newestRevision(file, versionId, await this.getSizes());
    return versionIndex ? this.findPage(fileId, versionId, versionIndex) : null;
  }

  /** Looks through the released versions from the newest on, up to one without any downloaded file. */
  async getFinalAppUrl(fileId: Id): Promise<string | null> {
    for (const { versionId } of await this.getReleasedVersions()) {
      const downloaded = await this.getDownloadedModelListByVersion(versionId);
      if (downloaded.length === 0) return null;
      const file = downloaded.find(entry => isSameId(entry.fileId, fileId));
      if (file?.curIndex) return this.findPage(fileId, versionId, file.curIndex);
    }
    return null;
  }

  async getModelNameByFileId(fileId: Id): Promise<string> {
    const versions = this.getProjectVersionList().map(versionId => ({ versionId }));
    const latest = storage.getModelLatestVersionId();
    const list = await this.cache.getAllModelList(this.projectId, versions, latest, this.baseUrl);
    return list?.find(file => isSameId(file.fileId, fileId))?.name ?? '';
  }

  /** Only a list without the file proves that it is gone. */
  async isModelDelete(fileId: Id): Promise<boolean> {
    const tree = await this.getTree(this.getLatestVersionId());
    return tree.length > 0 && !tree.some(file => isSameId(file.fileId, fileId));
  }

  async searchModuleBlueprint(keyword: string, suffix: string): Promise<{ data: DownloadedFile[] }> {
    if (suffix !== 'rvt') return { data: [] };
    const list = await this.getDownloadedModelList();
    return { data: list.filter(file => !file.folder && file.name.includes(keyword)) };
  }

  /** Of downloaded files, not of rows. */
  async getCount(): Promise<number> {
    return (await this.getDownloadedModelList()).filter(file => !file.folder).length;
  }

  async isHasRecords(): Promise<boolean> {
    return (await this.getCount()) > 0;
  }
}

/** The same for drawings. */
export class BlueprintManagerBase extends ModelManagerBase {
  constructor({ baseUrl }: Pick<ManagerOptions, 'baseUrl'> = {}) {
    super({ docType: DOCTYPE_DRAWING, baseUrl });
  }

  /** The newest released version in which the drawing is downloaded. */
  async getDownloadedLatestVersionByFileId(fileId: Id): Promise<Id | null> {
    const list = await this.getDownloadedModelList();
    return list.find(file => isSameId(file.fileId, fileId))?.imgInfo?.versionId ?? null;
  }
}
