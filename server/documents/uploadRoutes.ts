/*
 * Takes in a document with two requests. The first checks the caller, the announced size and the
 * place, and keeps the result under a code. The second carries the bytes and the code, without a
 * login, and acts as the person whom the code names. What lay under the name is noted at the first
 * request and compared at the second, which decides between a new revision and a file beside it.
 */
import { extname } from 'node:path';
import { callerOf } from '../auth';
import { Codes } from '../codes';
import { readUpload, saveObject } from '../objects';
import { refuse } from '../refuse';
import { type Call, type Router, requireFields, requireUploadSize } from '../routing';
import { openTree, requireWrite } from './access';
import type { DocumentTree } from './DocumentTree';
import { describe } from './describe';
import { freeName, requireName } from './names';

interface UploadCode {
  containerId: number;
  parentId: number;
  name: string;
  /** What lay there under the name. */
  replaced?: string;
  /**
   * The second request has no caller of its own: these two ids let callerOf build him again from
   * the records.
   */
  accountId: number;
  tenantId: number;
}

const EMPTY = '不能上传空文件';
const codes = new Codes<UploadCode>('docUploadCodes', '上传凭证无效');

/**
 * Sums up what lies under a name as its file id and number of revisions: file 7 with two revisions
 * gives "7 2", and a third one makes it "7 3". For an unused name both results are undefined, so a
 * name that is still unused compares as unchanged.
 */
const findReplaced = (tree: DocumentTree, parentId: number, name: string) => {
  const older = tree.children(parentId).find(entry => entry.name === name);
  return { replaced: older && `${older.fileId} ${older.revisions.length}`, newest: older?.revisions.at(-1) };
};

const splitPath = (path: string) => {
  // The slash stays with the folder: "/a/b.pdf" gives "/a/" and "b.pdf". Without a slash the index
  // is -1, so the folder is empty and the whole path is the name.
  const slash = path.lastIndexOf('/');
  return { folder: path.slice(0, slash + 1), name: path.slice(slash + 1) };
};

/** The place of a new file is settled here; whoever holds the code may send its bytes once. */
export const createUploadCode = (call: Call) => {
  const { body, caller, records } = call;
  const tree = openTree(call, 'create');
  requireFields(body, 'size');
  // The negated comparison also refuses a size that is no number, since NaN is not greater than 0.
  if (!(Number(body.size) > 0)) refuse(400, EMPTY);
  requireUploadSize(body.size);
  // A filePath goes before parentId and fileName. Null marks that there was none, because an empty
  // string is a folder that splitPath can return.
  const { folder, name } = body.filePath ? splitPath(String(body.filePath)) : { folder: null, name: '' };
  const parent = folder === null ? tree.findFolder(body.parentId) : tree.findByPath(folder);
  const fileName = requireName(folder === null ? body.fileName : name);
  requireWrite(caller, tree, parent.fileId, fileName);
  const { accountId, tenantId } = caller;
  const { replaced } = findReplaced(tree, parent.fileId, fileName);
  const place = { containerId: tree.version.id, parentId: parent.fileId, name: fileName, replaced };
  return { message: 'success', data: codes.create(records, { ...place, accountId, tenantId }) };
};

const storeUpload = (call: Call) => {
  const { query, records, request } = call;
  const bytes = readUpload(request, 'filepond');
  // The size given for the code was only announced; here the bytes themselves are counted.
  if (bytes.length === 0) refuse(400, EMPTY);
  return records.inTransaction(() => {
    const code = codes.find(records, query.get('operationCode'));
    const { parentId, containerId } = code;
    // He may have been taken out of the project since.
    const caller = callerOf(records, code.accountId, code.tenantId);
    const tree = openTree({ ...call, caller }, 'create', containerId);
    tree.findFolder(parentId);
    const object = saveObject(records, bytes);
    const { replaced, newest } = findReplaced(tree, parentId, code.name);
    // Large files take their time: what somebody else has put there since stays beside this one. The same content
    // comes from another try.
    const isFree = replaced === code.replaced || newest?.object === object;
    // If the code noted "7 2" and the file now stands at "7 3", the name is taken, unless the
    // newest revision holds this very object.
    const name = isFree ? code.name : freeName(code.name, tree.namesIn(parentId));
    // Asked again with the final name, which may differ from the one that was checked for the
    // code.
    requireWrite(caller, tree, parentId, name);
    const owner = { creatorId: caller.id, creatorName: caller.name };
    const file = { ...owner, name, parentId, folder: false, createTime: Date.now() };
    const stored = tree.addRevision(file, { object, length: bytes.length });
    if (call.isPlain) tree.setConversion(stored, 'converting');
    // Comes after everything that can refuse, so that a refused upload leaves the code for another
    // try.
    codes.remove(records, code);
    const data = { ...describe(tree, stored), createTime: file.createTime, suffix: extname(name).slice(1) };
    return { message: 'success', data };
  });
};

export const uploadRoutes = ({ post }: Router): void => {
  post('/tolvex/doc/containers/:container/files/upload/operateCode', createUploadCode);
  post('/strova/v4/insecure/operationCode/files', storeUpload, {
    isOpen: true,
    admitUpload: (records, query) => codes.open(records, query.get('operationCode')),
  });
};
