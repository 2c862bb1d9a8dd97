import { readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { strToU8, type Zippable, zipSync } from 'fflate';
import { openTree } from '../documents/access';
import { findRevision } from '../documents/fileRoutes';
import { saveObject, signAddress } from '../objects';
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
}

interface Opened {
  wanted: Wanted;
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
const findPackage = ({ records }: Call, { wanted }: Opened) => {
  const packages = records.of<Package>('offlinePackages');
  const isWanted = (entry: Package) =>
    Object.entries(wanted).every(([name, value]) => entry[name as keyof Package] === value);
  const { id, requestTime } =
    packages.list().find(isWanted) ?? packages.insert({ ...wanted, requestTime: Date.now() });
  const isReady = Date.now() - requestTime >= BUILD_MS;
  return { status: isReady ? 'success' : 'running', databagVersion: id };
};

const addressOf = (call: Call, opened: Opened) => {
  const { status, databagVersion } = findPackage(call, opened);
  if (status !== 'success') refuse(400, '离线包尚未生成');
  if (Number(call.query.get('databagVersion')) !== databagVersion) refuse(404, '离线包不存在');
  const name = `pkg_${databagVersion}`;
  // All lies in one folder that is named like the archive.
  const archive = zipSync({ [name]: opened.pack() }, { mtime: '2024-01-01T00:00:00' });
  return { data: signAddress(call.request, saveObject(call.records, archive), `${name}.zip`) };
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
