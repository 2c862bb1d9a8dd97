import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL, docTypeToBaseUrl } from '@/framework/constants';
import { files } from '@/platform/files';
import { localServer } from '@/platform/localServer';
import { BasicDataCache } from '../BasicDataCache';
import { DbSchema } from '../DbSchema';
import { DirManager } from '../DirManager';
import { BlueprintOfflineNameTable, ModelOfflineNameTable } from '../ModelOfflineNameTable';
import { safePathPart } from '../safePathPart';
import {
  changeTwoDecimalF,
  type DownloadedFile,
  keepDownloaded,
  newestRevision,
  sizeOfNewestRevision,
  sizeOfRevisions,
  sum,
} from './downloadedFiles';
import { childrenOf, filesUnder, type ModelFile, packageKey } from './ModelFile';
import { PackageTable } from './PackageTable';

export interface UpdateState {
  isDownloaded: boolean;
  isNeedUpdate: boolean;
}

interface Version {
  versionId: Id;
  released?: boolean;
}

interface ManagerOptions {
  docType?: number;
  /** Menus can lead to a document tree of their own. */
  baseUrl?: string;
}

const NOT_DOWNLOADED: UpdateState = { isDownloaded: false, isNeedUpdate: false };

/** Answers what of the current project's models is on the device. Made anew for each use. */
export class ModelManagerBase extends PackageTable {
  readonly names: ModelOfflineNameTable;
  private baseUrl: string;
  private projectId = storage.loadProject();
  private cache = new BasicDataCache();
  private projectPath = new DirManager().getProjectPath();

  constructor({ docType = DOCTYPE_MODEL, baseUrl = docTypeToBaseUrl(docType) }: ManagerOptions = {}) {
    const isDrawing = docType === DOCTYPE_DRAWING;
    super(isDrawing ? DbSchema.getBlueprintName() : DbSchema.getModelName());
    this.names = isDrawing ? new BlueprintOfflineNameTable() : new ModelOfflineNameTable();
    this.baseUrl = baseUrl;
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

  async getDownloadedFileSize(file: ModelFile, versionId: Id): Promise<number> {
    return sizeOfNewestRevision(file, versionId, await this.getSizes());
  }

  /** Of the newest revision on the device, in the newest version that has one. */
  async getFileSize(fileId: Id): Promise<number> {
    const sizes = await this.getSizes();
    for (const versionId of this.getProjectVersionList()) {
      const file = (await this.getTree(versionId)).find(entry => isSameId(entry.fileId, fileId));
      const size = file && sizeOfNewestRevision(file, versionId, sizes);
      if (size) return size;
    }
    return 0;
  }

  private async sizeOfFolder(folderId: Id, versionId: Id, measure: typeof sizeOfRevisions): Promise<string> {
    const sizes = await this.getSizes();
    const list = filesUnder(folderId, await this.getTree(versionId));
    return changeTwoDecimalF(sum(list.map(file => measure(file, versionId, sizes))));
  }

  /** Of all downloaded revisions of the files below the folder. */
  getAllDownloadedFolderSize(folderId: Id, versionId: Id): Promise<string> {
    return this.sizeOfFolder(folderId, versionId, sizeOfRevisions);
  }

  /** Of the newest downloaded revision of each file below the folder. */
  getDownloadedFolderSize(folderId: Id, versionId: Id): Promise<string> {
    return this.sizeOfFolder(folderId, versionId, sizeOfNewestRevision);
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

  async isModelUpdateByVersionIndex(
    file: ModelFile,
    versionId: Id,
  ): Promise<UpdateState & { versionIndex: number }> {
    const newest = newestRevision(file, versionId, await this.getSizes());
    if (newest === undefined) return { ...NOT_DOWNLOADED, versionIndex: file.versionIndex };
    return { isDownloaded: true, isNeedUpdate: newest < file.versionIndex, versionIndex: newest };
  }

  private async findUpdate(list: ModelFile[], versionId: Id): Promise<UpdateState> {
    for (const file of list) {
      const state = await this.isModelUpdateByVersionIndex(file, versionId);
      if (state.isNeedUpdate) return state;
    }
    return NOT_DOWNLOADED;
  }

  async isModelFolderUpdateByVersionIndex(folderId: Id, versionId: Id): Promise<UpdateState> {
    return this.findUpdate(filesUnder(folderId, await this.getTree(versionId)), versionId);
  }

  async isListHasUpdateByVersion(
    versionId: Id,
    rows: { value: ModelFile }[],
  ): Promise<{ isNeedUpdate: boolean }> {
    const tree = await this.getTree(versionId);
    const list = rows.flatMap(({ value }) => (value.folder ? filesUnder(value.fileId, tree) : [value]));
    return { isNeedUpdate: (await this.findUpdate(list, versionId)).isNeedUpdate };
  }

  /** By the package folders on the device, whatever the rows say. */
  async isNeedUpdate(file: ModelFile): Promise<UpdateState> {
    const isPresentIn = async (versionId: Id) => {
      const path = await this.findPackage(file.fileId, versionId, file.versionIndex);
      return path !== null && files.exists(path);
    };
    const latest = this.getLatestVersionId();
    if (latest !== undefined && (await isPresentIn(latest)))
      return { isDownloaded: true, isNeedUpdate: false };
    for (const versionId of this.getProjectVersionList().filter(id => !isSameId(id, latest))) {
      if (await isPresentIn(versionId)) return { isDownloaded: true, isNeedUpdate: file.versionIndex > 1 };
    }
    return NOT_DOWNLOADED;
  }

  /** Where the package lies; null when it was never fetched. */
  private async findPackage(fileId: Id, versionId: Id, versionIndex: number): Promise<string | null> {
    const name = await this.names.getModelFileIdOfflineName(packageKey(fileId, versionId, versionIndex));
    const folder = `${this.projectPath}/bimModel/${safePathPart(versionId)}/${versionIndex}`;
    return name ? `${folder}/${safePathPart(name)}` : null;
  }

  /** The package's page on the device's own server. */
  private async findPage(fileId: Id, versionId: Id, versionIndex: number): Promise<string | null> {
    const path = await this.findPackage(fileId, versionId, versionIndex);
    if (!path) return null;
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
    return list.find(file => isSameId(file.fileId, fileId))?.workspaceId ?? null;
  }
}
