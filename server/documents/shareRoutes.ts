import { randomBytes, randomInt } from 'node:crypto';
import { signAddress } from '../objects';
import { refuse } from '../refuse';
import type { Call, Router } from '../routing';
import { findVersion, openTree } from './access';
import { DocumentTree } from './DocumentTree';
import { findRevision } from './fileRoutes';

const LIFETIME_MS = 7 * 24 * 60 * 60 * 1000;
const PASSWORD_LETTERS = 'abcdefghjkmnpqrstuvwxyz23456789';
const PASSWORD_LENGTH = 8;

interface Share {
  token: string;
  password: string;
  title: string;
  containerId: number;
  fileId: number;
  creatorName: string;
  expireTime: number;
}

const makePassword = () =>
  Array.from({ length: PASSWORD_LENGTH }, () => PASSWORD_LETTERS[randomInt(PASSWORD_LETTERS.length)]).join(
    '',
  );

const createShare = (call: Call) => {
  const { query, caller, records, params } = call;
  const tree = openTree(call, 'download');
  const entry = tree.find(params.file);
  return records.of<Share>('docShares').insert({
    token: randomBytes(16).toString('hex'),
    password: query.get('encrypt') === 'true' ? makePassword() : '',
    title: entry.name,
    containerId: tree.version.id,
    fileId: entry.fileId,
    creatorName: caller.name,
    expireTime: Number(query.get('expireTime')) || Date.now() + LIFETIME_MS,
  });
};

const openShare = ({ records, params, query, request }: Call) => {
  const share = records
    .of<Share>('docShares')
    .list()
    .find(({ token }) => token === params.share);
  if (!share || share.expireTime < Date.now()) return refuse(404, '分享不存在或已过期');
  if (share.password && share.password !== query.get('password')) return refuse(403, '提取码错误');
  const tree = new DocumentTree(records, findVersion(records, share.containerId));
  const shared = tree.find(share.fileId);
  const wanted = [shared, ...tree.descendants(shared.fileId)].find(
    entry => entry.fileId === Number(params.file),
  );
  if (!wanted) return refuse(404, '文件不在该分享中');
  return { signedURL: signAddress(request, findRevision(wanted).object, wanted.name) };
};

/** Files handed to people without an account, by a link and a password. */
export const shareRoutes = ({ get, post }: Router): void => {
  post('/tolvex/doc/share/containers/:container/files/:file', createShare);
  get('/tolvex/doc/share/:share/files/:file/signedURL', openShare, { isOpen: true });
};
