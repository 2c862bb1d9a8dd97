/*
 * Gives the shapes for files and folders: the trees of documents, models and drawings, and what
 * can be done with a file in its container, from copying and sharing to trash, favourites and
 * viewing. The three trees have the same calls and come from one function. Changes to a single
 * file mostly answer nothing, while copying, moving or deleting in a batch says what became of the
 * files.
 */
import { type Contract, claiming, NOTHING, OPEN, record, type Shape } from './shapes';

const FILES = '/tolvex/doc/containers/:container/files';
const VIEWING = '/tolvex/doc/viewing/containers/:container/files';

/**
 * Sends a file's length as text: 2048 becomes "2048". Just FILE uses it; the answer to an upload
 * names its length as a plain field.
 */
const asText: Shape = value => String(value);

const FILE = record(
  'fileId name folder versionIndex parentId creatorId creatorName createTime convertStatus userPrivilege ' +
    'workspaceId specialtyCode buildingId',
  { length: asText },
);
const ROOT = record('fileId name createTime userPrivilege');
/** Without a released version there is nothing to say. */
const RELEASED: Shape = answer =>
  (answer as { versionId?: number }).versionId ? record('versionId')(answer) : undefined;
const VERSION = record('versionId versionName released updateTime');

/**
 * Names and no shape yet, because trash and favourites each add a time of their own: modifyTime
 * there, createTime here.
 */
const MARKED = 'fileId name folder parentId creatorId creatorName';
const TRASH = record('', { items: record(`${MARKED} modifyTime`) });

const DONE = record('fileId name folder parentId');
/**
 * A batch can succeed in part, so both groups are listed, in the same shape.
 */
const BATCH = record('', { success: DONE, failure: DONE });

/**
 * Codes for uploading and viewing and the view token all travel in a single field, "data".
 */
const CODE = record('data');
const STORED = record('name fileId suffix digest length createTime parentId versionIndex');

/**
 * Six calls for each kind, such as 'GET /model/:project/docs/versions/:container/files/children'.
 * The last released version answers with its id alone, while the list also gives name, state and
 * time.
 */
const treeOf = (kind: string): Contract => {
  const versions = `/${kind}/:project/docs/versions`;
  const files = `${versions}/:container/files`;
  return {
    [`GET ${versions}`]: VERSION,
    [`GET ${versions}/lastReleased`]: RELEASED,
    [`GET ${versions}/:container/root`]: ROOT,
    [`GET ${files}/meta`]: FILE,
    [`GET ${files}/children`]: FILE,
    [`POST ${files}/upload/operateCode`]: CODE,
  };
};

/**
 * Trash and favourites answer nothing even for a batch. The address of a thumbnail is wrapped in
 * quotation marks of its own, so whoever reads "data" finds them inside the text.
 */
export const documents: Contract = {
  ...treeOf('doc'),
  ...treeOf('model'),
  ...treeOf('drawing'),
  [`GET ${FILES}/meta/path`]: record('fileNamePath'),
  [`GET ${FILES}/extProperties`]: NOTHING,
  [`POST ${FILES}`]: NOTHING,
  [`POST ${FILES}/rename`]: NOTHING,
  [`POST ${FILES}/copy`]: NOTHING,
  [`POST ${FILES}/copy/batch`]: BATCH,
  [`POST ${FILES}/move`]: NOTHING,
  [`POST ${FILES}/move/batch`]: BATCH,
  [`DELETE ${FILES}`]: NOTHING,
  [`DELETE ${FILES}/batch`]: BATCH,
  [`GET ${FILES}/trash`]: TRASH,
  [`DELETE ${FILES}/trash`]: NOTHING,
  [`DELETE ${FILES}/trash/batch`]: NOTHING,
  [`DELETE ${FILES}/trash/clear`]: NOTHING,
  [`POST ${FILES}/trash/recovery`]: NOTHING,
  [`POST ${FILES}/trash/recovery/batch`]: NOTHING,
  [`POST ${FILES}/favorites`]: NOTHING,
  [`POST ${FILES}/favorites/batch`]: NOTHING,
  [`DELETE ${FILES}/favorites`]: NOTHING,
  [`DELETE ${FILES}/favorites/batch`]: NOTHING,
  [`GET ${FILES}/favorites`]: record(`${MARKED} createTime`),
  [`POST ${FILES}/upload/operateCode`]: CODE,
  'POST /strova/v4/insecure/operationCode/files': claiming('text/html', record('message', { data: STORED })),
  [`GET ${FILES}/signedURL`]: record('signedURL'),
  'POST /tolvex/doc/share/containers/:container/files/:file': record(
    'title token password creatorName expireTime',
  ),
  'GET /tolvex/doc/share/:share': OPEN,
  'GET /tolvex/doc/share/:share/files/:file/signedURL': record('signedURL'),
  [`GET ${VIEWING}/viewToken`]: CODE,
  [`GET ${VIEWING}/viewCode`]: CODE,
  [`GET ${VIEWING}/thumbnailUrl`]: record('', { data: url => `"${url}"` }),
  'GET /tolvex/conversions/strova/containers/:container/files/:file': record('state thumbnail'),
};
