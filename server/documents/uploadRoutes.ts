import { randomBytes } from 'node:crypto';
import { extname } from 'node:path';
import type { Caller } from '../auth';
import { readUpload, saveObject } from '../objects';
import type { Records, Stored } from '../records';
import { refuse } from '../refuse';
import { type Call, type Router, requireFields } from '../routing';
import { findVersion, openTree, requireWrite } from './access';
import { DocumentTree } from './DocumentTree';
import { describe } from './describe';
import { requireName } from './names';

interface UploadCode {
  code: string;
  containerId: number;
  parentId: number;
  name: string;
  caller: Caller;
}

const splitPath = (path: string) => {
  const slash = path.lastIndexOf('/');
  return { folder: path.slice(0, slash + 1), name: path.slice(slash + 1) };
};

/** The place of a new file is settled here; whoever holds the code may send its bytes once. */
export const createUploadCode = (call: Call) => {
  const { body, caller, records } = call;
  const tree = openTree(call, 'create');
  requireFields(body, 'size');
  if (!(Number(body.size) > 0)) refuse(400, '不能上传空文件');
  const { folder, name } = body.filePath ? splitPath(String(body.filePath)) : { folder: null, name: '' };
  const parent = folder === null ? tree.findFolder(body.parentId) : tree.findByPath(folder);
  const fileName = requireName(folder === null ? body.fileName : name);
  requireWrite(caller, tree, parent.fileId, fileName);
  const code = randomBytes(16).toString('hex');
  records.of<UploadCode>('docUploadCodes').insert({
    code,
    containerId: tree.version.id,
    parentId: parent.fileId,
    name: fileName,
    caller,
  });
  return { message: 'success', data: code };
};

const findCode = (records: Records, query: URLSearchParams): Stored<UploadCode> =>
  records.of<UploadCode>('docUploadCodes').find('code', query.get('operationCode')) ??
  refuse(403, '上传凭证无效');

const storeUpload = async ({ query, records, request }: Call) => {
  const { bytes } = await readUpload(request, 'filepond');
  return records.inTransaction(() => {
    const { id, name, parentId, caller, containerId } = findCode(records, query);
    const tree = new DocumentTree(records, findVersion(records, containerId));
    tree.findFolder(parentId);
    // Somebody else may have made a file of this name since.
    requireWrite(caller, tree, parentId, name);
    const owner = { creatorId: caller.id, creatorName: caller.name };
    const file = { ...owner, name, parentId, folder: false, createTime: Date.now() };
    const stored = tree.addRevision(file, { object: saveObject(records, bytes), length: bytes.length });
    records.of('docUploadCodes').remove(id);
    const data = { ...describe(tree, stored), createTime: file.createTime, suffix: extname(name).slice(1) };
    return { message: 'success', data };
  });
};

export const uploadRoutes = ({ post }: Router): void => {
  post('/tolvex/doc/containers/:container/files/upload/operateCode', createUploadCode);
  post('/strova/v4/insecure/operationCode/files', storeUpload, {
    isOpen: true,
    admitUpload: findCode,
  });
};
