/*
 * Hands out a file or folder by a token and serves it to whoever holds that token. Creating a
 * share takes the download privilege; the two open routes check no rights of a caller and rely on
 * findShare and requirePassword, which must both pass before a file is named or an address signed.
 * The tree is read at each request, so a shared folder shows what it holds now and not what it
 * held when it was shared.
 */
import { randomBytes, randomInt } from 'node:crypto';
import { isShown, signAddress } from '../objects';
import { refuse } from '../refuse';
import type { Call, Router } from '../routing';
import { findVersion, openTree } from './access';
import { type DocEntry, DocumentTree } from './DocumentTree';
import { findRevision } from './fileRoutes';

/**
 * Seven days, for shares whose creator gives no end.
 */
const LIFETIME_MS = 7 * 24 * 60 * 60 * 1000;
/**
 * Lacks i, l, o, 0 and 1, which are easily confused when read out or typed. The 31 signs left give
 * about 850 billion passwords of eight.
 */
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
  /** "view" keeps the receivers from downloading. */
  privilege?: string;
}

export interface SharedFile {
  fileId: number;
  name: string;
  length: number;
  canView: boolean;
  canDownload: boolean;
}

/** What the page behind a link shows; nothing about the files until the password is there. */
export type SharePageContent =
  | { isLocked: true; creatorName: string }
  | { isLocked: false; creatorName: string; expireTime: number; files: SharedFile[] };

const makePassword = () =>
  Array.from({ length: PASSWORD_LENGTH }, () => PASSWORD_LETTERS[randomInt(PASSWORD_LETTERS.length)]).join(
    '',
  );

const createShare = (call: Call) => {
  const { query, caller, records, params } = call;
  const tree = openTree(call, 'download');
  const entry = tree.find(params.file);
  // The record is also the answer, which is how the creator learns the token and password. An
  // expireTime that is absent, zero or no number becomes 0 or NaN, and the default lifetime steps
  // in.
  return records.of<Share>('docShares').insert({
    token: randomBytes(16).toString('hex'),
    password: query.get('encrypt') === 'true' ? makePassword() : '',
    title: entry.name,
    containerId: tree.version.id,
    fileId: entry.fileId,
    creatorName: caller.name,
    expireTime: Number(query.get('expireTime')) || Date.now() + LIFETIME_MS,
    privilege: query.get('privilege') ?? undefined,
  });
};

const findShare = ({ records, params }: Call): Share => {
  const share = records
    .of<Share>('docShares')
    .list()
    .find(({ token }) => token === params.share);
  // An expired share gets the same answer as an unknown token; it ends at the very millisecond of
  // its expireTime.
  return share && share.expireTime > Date.now() ? share : refuse(404, '分享不存在或已过期');
};

const requirePassword = ({ query }: Call, { password }: Share) => {
  if (password && password !== query.get('password')) refuse(403, '提取码错误');
};

const listShared = ({ records }: Call, { containerId, fileId }: Share) => {
  const tree = new DocumentTree(records, findVersion(records, containerId));
  const shared = tree.find(fileId);
  // The shared entry itself is put in front, so a share of a single file lists that file. A folder
  // is flattened to the files at every depth below it.
  return [shared, ...tree.descendants(shared.fileId)].filter(({ folder }) => !folder);
};

const describeShared = ({ privilege }: Share, entry: DocEntry): SharedFile => ({
  fileId: entry.fileId,
  name: entry.name,
  length: findRevision(entry).length,
  canView: isShown(entry.name),
  canDownload: privilege !== 'view',
});

const showShare = (call: Call): SharePageContent => {
  const share = findShare(call);
  const { creatorName, expireTime, password } = share;
  // A first visit brings no password and is told that there is a lock, not that it failed. A wrong
  // password goes on to the next check and gets the 403.
  if (password && !call.query.has('password')) return { isLocked: true, creatorName };
  requirePassword(call, share);
  const files = listShared(call, share).map(entry => describeShared(share, entry));
  return { isLocked: false, creatorName, expireTime, files };
};

const openShared = (call: Call) => {
  const share = findShare(call);
  requirePassword(call, share);
  // Searched among the shared files and not in the whole tree, so the id of another file in the
  // container leads nowhere.
  const wanted = listShared(call, share).find(({ fileId }) => fileId === Number(call.params.file));
  if (!wanted) return refuse(404, '文件不在该分享中');
  const { canView, canDownload } = describeShared(share, wanted);
  // Either right is enough for an address. A share limited to "view" of a file that isShown
  // rejects has neither.
  if (!canView && !canDownload) refuse(403, '分享人未允许下载该文件');
  return { signedURL: signAddress(call.request, findRevision(wanted).object, wanted.name) };
};

/** Files handed to people without an account, by a link and a password. */
export const shareRoutes = ({ get, post }: Router): void => {
  post('/tolvex/doc/share/containers/:container/files/:file', createShare);
  get('/tolvex/doc/share/:share', showShare, { isOpen: true });
  get('/tolvex/doc/share/:share/files/:file/signedURL', openShared, { isOpen: true });
};
