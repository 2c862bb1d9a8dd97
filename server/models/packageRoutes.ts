import { readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { strToU8, zipSync } from 'fflate';
import type { Revision } from '../documents/DocumentTree';
import { findRevision } from '../documents/fileRoutes';
import { saveObject, signAddress } from '../objects';
import type { Records } from '../records';
import { refuse } from '../refuse';
import type { Call, Router } from '../routing';
import { type FoundModel, findModel } from './findModel';
import { describeScene } from './scene';

const PACKAGES = '/tolvex/model/offline/data';
const BUILD_MS = 1500;

interface Package {
  containerId: number;
  fileId: number;
  versionIndex: number;
  requestTime: number;
}

const readBytes = (records: Records, object: string) => readFileSync(join(records.folder, 'objects', object));

/** All lies in one folder that is named like the archive. */
const makeArchive = (records: Records, name: string, found: FoundModel, revision: Revision) =>
  zipSync(
    {
      [name]: {
        'scene.json': strToU8(
          JSON.stringify(describeScene(found.file.name, found.model, { isOffline: true })),
        ),
        // Packing a large file would keep everybody waiting.
        [`file${extname(found.file.name)}`]: [readBytes(records, revision.object), { level: 0 }],
      },
    },
    { mtime: '2024-01-01T00:00:00' },
  );

const packagesOf = (records: Records) => records.of<Package>('offlinePackages');

/** Builds begin when a package is first asked for, and take their time. */
const openPackage = (call: Call) => {
  const found = findModel(call, call.params.file ?? call.query.get('fileId'));
  const { file } = found;
  const { versionIndex } = findRevision(file);
  const wanted = { containerId: file.containerId, fileId: file.fileId, versionIndex };
  const known = packagesOf(call.records)
    .list()
    .find(entry => Object.entries(wanted).every(([name, value]) => entry[name as keyof Package] === value));
  const entry = known ?? packagesOf(call.records).insert({ ...wanted, requestTime: Date.now() });
  const isReady = Date.now() - entry.requestTime >= BUILD_MS;
  return { found, entry, state: { status: isReady ? 'success' : 'running', databagVersion: entry.id } };
};

const addressOf = (call: Call) => {
  const { found, entry, state } = openPackage(call);
  if (state.status !== 'success') refuse(400, '离线包尚未生成');
  if (Number(call.query.get('databagVersion')) !== entry.id) refuse(404, '离线包不存在');
  const name = `pkg_${entry.id}`;
  const archive = makeArchive(
    call.records,
    name,
    found,
    findRevision(found.file, String(entry.versionIndex)),
  );
  return { data: signAddress(call.request, saveObject(call.records, archive), `${name}.zip`) };
};

/** Models and drawings packed for phones without a network. */
export const packageRoutes = ({ get, put }: Router): void => {
  const answerState = (call: Call) => ({ message: 'success', data: openPackage(call).state });
  put(`${PACKAGES}/:container/files/:file`, answerState);
  get(`${PACKAGES}/:container/files/:file`, answerState);
  get(`${PACKAGES}/:container/files`, addressOf);
};
