import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { files } from '@/platform/files';
import { ModelOfflineNameTable } from './ModelOfflineNameTable';
import { safePathPart } from './safePathPart';

/** Without this file a phone's gallery would list every picture of the site. */
const HIDDEN_FROM_GALLERY = '.nomedia';

const makeFolder = async (path: string): Promise<void> => {
  await files.mkdir(path);
  const mark = `${path}/${HIDDEN_FROM_GALLERY}`;
  if (!(await files.exists(mark))) await files.writeText(mark, '');
};

/** The folder exists shortly after; whoever writes into it makes it anyway, so a failure shows there. */
const withFolder = (path: string): string => {
  makeFolder(path).catch(() => undefined);
  return path;
};

const fileName = (...parts: Id[]) => safePathPart(parts.join('_'));

/** A file keeps its id in all versions that hold it, and through all its revisions. */
export interface DocRevision {
  /** The version. */
  containerId?: Id;
  /** Missing for copies of older releases of the app, which told files apart by their id alone. */
  versionIndex?: Id | null;
}

/**
 * Where the files of the current user, tenant and project lie. Paths are worked out at each call; work that goes
 * on when the user opens another project hands in the folder of its own.
 */
export class DirManager {
  constructor(private readonly ownPath?: string) {}

  async makeDirs(): Promise<void> {
    const project = this.getProjectPath();
    for (const path of [
      this.getRootPath(),
      project,
      this.getImagePath(),
      this.getDocumentPath(),
      `${project}/integrateModel`,
    ]) {
      await makeFolder(path).catch(() => undefined);
    }
  }

  getRootPath(): string {
    return files.cacheRoot;
  }

  getProjectName(): string | null {
    const { tenantId } = storage.currentTenant();
    const user = (storage.loadUserInfo().username ?? '').trim();
    return tenantId === undefined ? null : fileName(user, tenantId, storage.loadProject());
  }

  getProjectPath(): string {
    return this.ownPath ?? `${this.getRootPath()}/${this.getProjectName()}`;
  }

  getModelPath(versionId: Id): string {
    return withFolder(`${this.getProjectPath()}/bimModel/${safePathPart(versionId)}`);
  }

  getModelPathByVersionId(versionId: Id): string {
    return this.getModelPath(versionId);
  }

  getModelPathByVersionIndex(versionId: Id, versionIndex: Id): string {
    return withFolder(
      `${this.getProjectPath()}/bimModel/${safePathPart(versionId)}/${safePathPart(versionIndex)}`,
    );
  }

  async getModelPathByFileId(fileId: Id, versionId: Id, versionIndex: Id): Promise<string> {
    const folder = this.getModelPathByVersionIndex(versionId, versionIndex);
    const key = `${fileId}_${versionId}_${versionIndex}`;
    return `${folder}/${safePathPart(await new ModelOfflineNameTable().getModelFileIdOfflineName(key))}`;
  }

  getIntegrateModelPath(): string {
    return withFolder(`${this.getProjectPath()}/integrateModel`);
  }

  getImagePath(): string {
    return `${this.getProjectPath()}/img`;
  }

  private imagePath(...parts: Id[]): string {
    return `${this.getImagePath()}/${fileName(...parts)}.png`;
  }

  getImagePathById(fileId: Id, workspaceId?: Id): string {
    return workspaceId ? this.imagePath('img', workspaceId, fileId) : this.imagePath('img', fileId);
  }

  getOriginImagePathById(fileId: Id): string {
    return this.imagePath(fileId, '');
  }

  getModelImagePath(fileId: Id, versionId: Id, versionIndex: Id): string {
    return this.imagePath('model', fileId, versionId, versionIndex);
  }

  getMarkupImagePath(containerId: Id, markupId: Id): string {
    return this.imagePath('markup', containerId, markupId);
  }

  getDocModelThumbnailUrl(workspaceId: Id, fileId: Id, size?: string, versionIndex?: Id): string {
    return versionIndex
      ? this.imagePath('docmodel', fileId, workspaceId, versionIndex, size ?? '')
      : this.imagePath('docmodel', fileId, workspaceId);
  }

  getDocumentPath(): string {
    return `${this.getProjectPath()}/document`;
  }

  getDocumentPathById(fileId: Id, name = '', { containerId = '', versionIndex }: DocRevision = {}): string {
    const copy = versionIndex ? [fileId, containerId, versionIndex].join('_') : fileId;
    const extension = name.slice(Math.max(name.lastIndexOf('.'), 0));
    return `${this.getDocumentPath()}/${safePathPart(`${copy}${extension}`)}`;
  }

  async clear(): Promise<void> {
    await files.unlink(this.getProjectPath());
    await this.makeDirs();
  }

  exist(path: string): Promise<boolean> {
    return files.exists(path);
  }
}
