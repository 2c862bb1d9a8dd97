/*
 * Decides whether a model or drawing opens from its downloaded package or from the server.
 * `createFileLoader` holds the order of the choice, and the two loaders at the end supply what
 * differs: how a package is found, when it is preferred and what to say when it is missing. The
 * web goes straight to the server; a phone looks for a package first and, while offline, has
 * nothing else. Either way the result is a page address with the script that tells the page what
 * to open.
 */
import { getDocsFilesMeta } from '@/api/documents';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL, type DocType } from '@/framework/constants';
import { BlueprintManagerBase, ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { isQualityModelUpdateByFileId } from '@/services/models/modelUpdates';
import { viewerPageLoader } from '../bridge/viewerPageLoader';
import { fetchViewToken } from './fetchViewToken';
import type { PreviewLoader, PreviewSource } from './PreviewLoader';
import { PREVIEW_TYPES, type PreviewRequest } from './PreviewRequest';

interface FileKind {
  docType: DocType;
  /** The page of a downloaded package. */
  findPackage(request: PreviewRequest): Promise<PreviewSource | undefined>;
  /**
   * Shown to the user when the device is offline and holds no package.
   */
  missing: string;
  /** Whether a package is good enough while the server can be asked. */
  prefersPackage(request: PreviewRequest): Promise<boolean>;
}

/**
 * The script names the offline environment and carries no code, as no server is asked for the
 * model.
 */
const openPackage = (uri: string, processTouch?: boolean): PreviewSource => ({
  source: { uri },
  injectedJS: viewerPageLoader.getLoaderInjectedJS({ env: 'offline', processTouch }),
});

const findName = async (containerId: Id, fileId: Id, docType: DocType) => {
  try {
    const baseUrl = storage.docBaseUrl(docType);
    const { data } = await getDocsFilesMeta(storage.loadProject(), containerId, fileId, baseUrl);
    // An answer without a name gives no `fileMeta` at all, while a failed request gives an empty
    // name.
    return data?.name ? { fileName: data.name } : undefined;
  } catch {
    // The page does without a title.
    return { fileName: '' };
  }
};

const openOnline = async (
  { containerId = '', fileId = '', versionIndex, processTouch }: PreviewRequest,
  docType: DocType,
): Promise<PreviewSource> => {
  // Both requests run side by side. `findName` catches its own failures, so only a failing code
  // request rejects here, and the viewer then shows that error.
  const [viewToken, fileMeta] = await Promise.all([
    fetchViewToken({ containerId, fileId, versionIndex }),
    findName(containerId, fileId, docType),
  ]);
  return {
    source: await viewerPageLoader.getPreviewSource(),
    injectedJS: viewerPageLoader.getLoaderInjectedJS({ viewToken, processTouch }),
    fileMeta,
  };
};

const createFileLoader = ({ docType, findPackage, missing, prefersPackage }: FileKind): PreviewLoader => ({
  async loadSource(request) {
    if (platform.os === 'web') return openOnline(request, docType);
    // A lookup that fails counts as no package, so the server can still be asked.
    const downloaded = await findPackage(request).catch(() => undefined);
    if (!OfflineStateUtil.isOnLine()) return downloaded ?? { error: missing };
    // Reached only online. A downloaded drawing opens from the device here, but a downloaded model
    // of type `model` still goes to `openOnline`.
    if (downloaded && (await prefersPackage(request))) return downloaded;
    return openOnline(request, docType);
  },
});

/** A downloaded model serves the records as long as it is the newest; whoever looks at models gets the server's. */
const isCurrent = async ({ type, fileId = '', baseUrl }: PreviewRequest) => {
  // Other types are answered without asking the server for updates.
  if (type !== PREVIEW_TYPES.RELEVANT_MODEL) return false;
  try {
    const state = await isQualityModelUpdateByFileId(storage.loadProject(), fileId, baseUrl);
    return state.isDownloaded && !state.isNeedUpdate;
  } catch {
    // When the state can't be learned, the package isn't taken for current and the server's model
    // is opened.
    return false;
  }
};

export const modelLoader = createFileLoader({
  docType: DOCTYPE_MODEL,
  missing: '离线模型未下载',
  prefersPackage: isCurrent,
  async findPackage({ containerId = '', fileId = '', baseUrl, processTouch }) {
    const manager = new ModelManagerBase({ baseUrl });
    const address = await manager.getDownloadOfflineAppUrl(fileId, containerId);
    // Undefined means not downloaded, which leads to the server or, offline, to the text in
    // `missing`.
    if (!address) return undefined;
    // The title comes from the device too, so a package needs no request for its name.
    const fileName = await manager.getModelNameByFileId(fileId);
    return { ...openPackage(address, processTouch), fileMeta: { fileName } };
  },
});

export const drawingLoader = createFileLoader({
  docType: DOCTYPE_DRAWING,
  missing: '离线图纸未下载',
  // A downloaded drawing is taken even online, without asking whether a newer one exists.
  prefersPackage: async () => true,
  async findPackage({ containerId = '', fileId = '', baseUrl, processTouch }) {
    // Unlike a model's package, this one brings no `fileMeta`, so `onLoadFileMeta` gets undefined.
    const address = await new BlueprintManagerBase({ baseUrl }).getDownloadOfflineAppUrl(fileId, containerId);
    return address ? openPackage(address, processTouch) : undefined;
  },
});
