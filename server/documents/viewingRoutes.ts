/*
 * Shows files to pages that have no login. A caller who can open the tree gets a code that stands
 * for one revision of a file; the open content route turns the code back into that revision and
 * hands it to the reader for its name. Thumbnails and the conversion state are answered beside it,
 * and findViewed is the common way from a file id to its revision.
 */
import { signAddress } from '../objects';
import { refuse } from '../refuse';
import type { Call, Router } from '../routing';
import { smallPictureOf } from '../smallPictures';
import { findVersion, openTree } from './access';
import { DocumentTree } from './DocumentTree';
import { findRevision } from './fileRoutes';
import { requireReader } from './readContent';
import { viewings } from './viewings';

const PICTURE = /\.(png|jpe?g|gif)$/i;
const VIEWING = '/tolvex/doc/viewing/containers/:container/files';

const findViewed = (call: Call, fileId: string | null) => {
  const tree = openTree(call);
  const entry = tree.find(fileId);
  return { entry, revision: findRevision(entry, call.query.get('versionIndex')) };
};

const createCode = (call: Call) => {
  const { entry, revision } = findViewed(call, call.query.get('fileId'));
  const { containerId, fileId } = entry;
  // Taken from the revision that was found, as the query may name none. The code thus stays with
  // this revision when newer ones are added.
  const { versionIndex } = revision;
  return { data: viewings.create(call.records, { containerId, fileId, versionIndex }) };
};

/** Only the models and drawings of the first data can be shown, and they alone have a picture of their own. */
const createModelCode = (call: Call) =>
  findViewed(call, call.query.get('fileId')).revision.thumbnail
    ? createCode(call)
    : refuse(400, '此文件无法在线预览');

/**
 * A picture stored with the revision comes first, then a small version of a file that is a picture
 * itself. Anything else gets an empty string.
 */
const thumbnailOf = async (call: Call, fileId: string | null): Promise<string> => {
  const { entry, revision } = findViewed(call, fileId);
  if (revision.thumbnail) return signAddress(call.request, revision.thumbnail, 'thumbnail.png');
  // Goes by the end of the name in any case: "Plan.JPG" passes, "plan.jpg.pdf" does not.
  if (!PICTURE.test(entry.name)) return '';
  const { object, name } = await smallPictureOf(call.records, { object: revision.object, name: entry.name });
  return signAddress(call.request, object, name);
};

const createDocumentCode = (call: Call) => {
  // Called for its check alone; readDocument fetches the reader again when the content is asked
  // for.
  requireReader(openTree(call).find(call.query.get('fileId')).name);
  return createCode(call);
};

/** For whoever has the code: the page has no login. */
const readDocument = (call: Call) => {
  const { records, params } = call;
  const viewing = viewings.open(records, params.code);
  // The tree is built from the version that the code names, without openTree, which goes by the
  // caller of a request.
  const entry = new DocumentTree(records, findVersion(records, viewing.containerId)).find(viewing.fileId);
  const { object } = findRevision(entry, String(viewing.versionIndex));
  return requireReader(entry.name)(call, { name: entry.name, object });
};

/** How files are shown: pictures of them, and codes for the pages that open them. */
export const viewingRoutes = ({ get }: Router): void => {
  get(`${VIEWING}/viewToken`, createModelCode);
  get(`${VIEWING}/viewCode`, createDocumentCode);
  for (const place of ['', '/proxyStrova']) {
    get(`${place}/viewing/viewCodes/:code/content`, readDocument, { isOpen: true });
  }
  get(`${VIEWING}/thumbnailUrl`, async call => ({
    data: await thumbnailOf(call, call.query.get('fileId')),
  }));
  // An entry that has no conversion state counts as converted.
  get('/tolvex/conversions/strova/containers/:container/files/:file', async call => ({
    state: openTree(call).find(call.params.file).convertStatus ?? 'success',
    thumbnail: await thumbnailOf(call, call.params.file),
  }));
};
