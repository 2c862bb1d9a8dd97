import { existsSync, readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { strToU8, type Zippable, zipSync } from 'fflate';
import { openTree } from '../documents/access';
import { findRevision } from '../documents/fileRoutes';
import { pathOf, saveObject, signAddress } from '../objects';
import { refuse } from '../refuse';
import type { Call, Router } from '../routing';
import { findModel } from './findModel';
import { findIntegration } from './integrations';
import { describeScene } from './scene';

const PACKAGES = '/tolvex/model/offline/data';
const BUILD_MS = 1500;

/** Of one revision of a file, or of the joined models of a building. */
interface Wanted {
  containerId: number;
  fileId?: number;
  versionIndex?: number;
  buildingId?: number;
}

interface Package extends Wanted {
  requestTime: number;
  /** Where the packed file lies, once somebody has fetched it. */
  object?: string;
  source?: string;
}

interface Opened {
  wanted: Wanted;
  /** What else its content follows from: a file can get another name, and its building another floor. */
  source?: string;
  /** What the package's one folder holds. */
  pack(): Zippable;
}

const packScene = (...scene: Parameters<typeof describeScene>): Zippable => ({
  'scene.json': strToU8(JSON.stringify(describeScene(...scene))),
});

const openFile = (call: Call): Opened => {
  const { file, model } = findModel(call, call.params.file ?? call.query.get('fileId'));
  const { containerId, fileId, name } = file;
  const { versionIndex, object } = findRevision(file);
  return {
    wanted: { containerId, fileId, versionIndex },
    source: `${name} ${model.floors.length}`,
    pack: () => ({
      ...packScene(name, model, { isOffline: true }),
      // Packing a large file would keep everybody waiting.
      [`file${extname(name)}`]: [readFileSync(join(call.records.folder, 'objects', object)), { level: 0 }],
    }),
  };
};

const openIntegration = (call: Call): Opened => {
  const [container, building] = (call.params.integration ?? call.query.get('integrateId') ?? '').split('-');
  const { name, model } = findIntegration(call.records, openTree(call, 'view', container), Number(building));
  return {
    wanted: { containerId: Number(container), buildingId: Number(building) },
    pack: () => packScene(name, model, { isOffline: true }),
  };
};

/** Builds begin when a package is first asked for, and take their time. */
const findPackage = ({ records, isPlain, request }: Call, { wanted }: Opened) => {
  const packages = records.of<Package>('offlinePackages');
  const isWanted = (entry: Package) =>
    Object.entries(wanted).every(([name, value]) => entry[name as keyof Package] === value);
  const known = packages.list().find(isWanted);
  // Not every server takes the question how far it is for the wish to have it.
  if (!known && isPlain && request.method === 'GET') return refuse(404, '离线包不存在');
  const { id, requestTime } = known ?? packages.insert({ ...wanted, requestTime: Date.now() });
  const isReady = Date.now() - requestTime >= BUILD_MS;
  return { status: isReady ? 'success' : 'running', databagVersion: id };
};

/** To pack a large file keeps everybody waiting, and a revision never changes. Joined models do. */
const findArchive = ({ records }: Call, { source, pack }: Opened, id: number, name: string): string => {
  const packages = records.of<Package>('offlinePackages');
  const known = packages.get(id);
  if (source && known?.object && known.source === source && existsSync(pathOf(records, known.object)))
    return known.object;
  // All lies in one folder that is named like the archive.
  const object = saveObject(records, zipSync({ [name]: pack() }, { mtime: '2024-01-01T00:00:00' }));
  packages.update(id, { object, source });
  return object;
};

const addressOf = (call: Call, opened: Opened) => {
  const { status, databagVersion } = findPackage(call, opened);
  if (status !== 'success' || !databagVersion) return refuse(400, '离线包尚未生成');
  if (Number(call.query.get('databagVersion')) !== databagVersion) refuse(404, '离线包不存在');
  const name = `pkg_${databagVersion}`;
  return { data: signAddress(call.request, findArchive(call, opened, databagVersion, name), `${name}.zip`) };
};

/** Models and drawings packed for phones without a network. */
export const packageRoutes = ({ get, put }: Router): void => {
  const add = (path: string, parameter: string, open: (call: Call) => Opened) => {
    const answerState = (call: Call) => ({ message: 'success', data: findPackage(call, open(call)) });
    put(`${path}/:${parameter}`, answerState);
    get(`${path}/:${parameter}`, answerState);
    get(path, call => addressOf(call, open(call)));
  };
  add(`${PACKAGES}/:container/files`, 'file', openFile);
  add(`${PACKAGES}/integrations`, 'integration', openIntegration);
};
