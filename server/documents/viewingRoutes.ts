import { randomBytes } from 'node:crypto';
import { signAddress } from '../objects';
import { refuse } from '../refuse';
import type { Call, Router } from '../routing';
import { findVersion, openTree } from './access';
import { DocumentTree } from './DocumentTree';
import { findRevision } from './fileRoutes';
import { requireReader } from './readContent';

const PICTURE = /\.(png|jpe?g|gif)$/i;
const VIEWING = '/tolvex/doc/viewing/containers/:container/files';

/** What a token or code of the viewing pages opens. */
export interface Viewing {
  code: string;
  containerId: number;
  fileId: number;
  versionIndex: number;
}

const findViewed = (call: Call, fileId: string | null) => {
  const tree = openTree(call);
  const entry = tree.find(fileId);
  return { entry, revision: findRevision(entry, call.query.get('versionIndex')) };
};

const createCode = (call: Call) => {
  const { entry, revision } = findViewed(call, call.query.get('fileId'));
  const { containerId, fileId } = entry;
  const code = randomBytes(16).toString('hex');
  const viewing = { code, containerId, fileId, versionIndex: revision.versionIndex };
  call.records.of<Viewing>('docViewings').insert(viewing);
  return { data: code };
};

const thumbnailOf = (call: Call, fileId: string | null): string => {
  const { entry, revision } = findViewed(call, fileId);
  const picture = revision.thumbnail ?? (PICTURE.test(entry.name) ? revision.object : null);
  const name = revision.thumbnail ? 'thumbnail.png' : entry.name;
  return picture ? signAddress(call.request, picture, name) : '';
};

const createDocumentCode = (call: Call) => {
  requireReader(openTree(call).find(call.query.get('fileId')).name);
  return createCode(call);
};

/** For whoever has the code: the page has no login. */
const readDocument = (call: Call) => {
  const { records, params } = call;
  const viewing = records
    .of<Viewing>('docViewings')
    .list()
    .find(({ code }) => code === params.code);
  if (!viewing) return refuse(403, '浏览凭证已失效');
  const entry = new DocumentTree(records, findVersion(records, viewing.containerId)).find(viewing.fileId);
  const { object } = findRevision(entry, String(viewing.versionIndex));
  return requireReader(entry.name)(call, { name: entry.name, object });
};

/** How files are shown: pictures of them, and codes for the pages that open them. */
export const viewingRoutes = ({ get }: Router): void => {
  get(`${VIEWING}/viewToken`, createCode);
  get(`${VIEWING}/viewCode`, createDocumentCode);
  for (const place of ['', '/proxyStrova']) {
    get(`${place}/viewing/viewCodes/:code/content`, readDocument, { isOpen: true });
  }
  get(`${VIEWING}/thumbnailUrl`, call => ({ data: thumbnailOf(call, call.query.get('fileId')) }));
  get('/tolvex/conversions/strova/containers/:container/files/:file', call => ({
    state: openTree(call).find(call.params.file).convertStatus ?? 'success',
    thumbnail: thumbnailOf(call, call.params.file),
  }));
};
