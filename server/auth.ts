import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import type { IncomingHttpHeaders } from 'node:http';
import type { Records, Stored } from './records';
import { refuse } from './refuse';

export interface Account {
  login: string;
  name: string;
  phone: string;
  password: string;
  hasInitialPassword?: boolean;
  failedLogins?: number;
  lockedUntil?: number;
}

export interface Membership {
  accountId: number;
  tenantId: number;
  /** The unit that the user works for, by its id in the tenant. */
  unitId?: number;
  role?: string;
  projectIds: number[];
  /** Codes of the rights by module target; "*" stands for every target. */
  rights: Record<string, string[]>;
}

export interface Caller {
  accountId: number;
  /** The user's id within the tenant: what bills name as their creator. */
  id: number;
  name: string;
  phone: string;
  tenantId: number;
  projectIds: number[];
  unitId?: number;
  role?: string;
  rights: Record<string, string[]>;
}

export const hashPassword = (password: string): string => {
  const salt = randomBytes(16).toString('hex');
  return `${salt}:${scryptSync(password, salt, 32).toString('hex')}`;
};

export const isPassword = (password: unknown, stored: string): boolean => {
  const [salt, digest] = stored.split(':');
  return timingSafeEqual(scryptSync(String(password ?? ''), salt, 32), Buffer.from(digest, 'hex'));
};

/** People sign in by their login name or their phone number. */
export const findAccount = (records: Records, username: unknown): Stored<Account> | undefined =>
  records
    .of<Account>('accounts')
    .list()
    .find(({ login, phone }) => login === username || phone === username);

const KINDS = [/[0-9]/, /[a-z]/i, /[^0-9a-z]/i];

export const isAcceptablePassword = (password: unknown): password is string =>
  typeof password === 'string' &&
  password.length >= 6 &&
  password.length <= 20 &&
  KINDS.filter(kind => kind.test(password)).length >= 2;

export const createToken = (records: Records, accountId: number): string => {
  const token = randomBytes(24).toString('hex');
  records.of('tokens').insert({ token, accountId });
  return token;
};

const tokenOf = (headers: IncomingHttpHeaders) => /^Bearer (.+)$/.exec(headers.authorization ?? '')?.[1];

/** A changed password ends every sign-in made with the old one, but for that of who changed it. */
export const dropTokens = (records: Records, accountId: number, headers: IncomingHttpHeaders = {}): void => {
  const kept = tokenOf(headers);
  for (const { id } of records
    .of('tokens')
    .list()
    .filter(known => known.accountId === accountId && known.token !== kept)) {
    records.of('tokens').remove(id);
  }
};

/** A portal that opens the app names its user beside the token: "ZEMH5_<login>_<time>_<token>". */
const isNamed = (account: Account | undefined, login: string) =>
  account !== undefined && [account.login, account.phone].includes(login);

export const findAccountId = (records: Records, headers: IncomingHttpHeaders): number => {
  const text = tokenOf(headers) ?? '';
  const [, login, token] = /^ZEMH5_([^_]+)_[^_]+_([^_]+)$/.exec(text) ?? [];
  const known = records
    .of('tokens')
    .list()
    .find(entry => entry.token === (token ?? text));
  const isTrusted = known && (!login || isNamed(records.of<Account>('accounts').get(known.accountId), login));
  return isTrusted ? known.accountId : refuse(401, '登录已失效，请重新登录');
};

export const findCaller = (records: Records, headers: IncomingHttpHeaders): Caller => {
  const accountId = findAccountId(records, headers);
  const account = records.of<Account>('accounts').get(accountId) ?? refuse(401, '账户不存在');
  const memberships = records
    .of<Membership>('memberships')
    .list()
    .filter(one => one.accountId === accountId);
  const wanted = headers['x-perix-tenant'];
  const membership = wanted ? memberships.find(one => one.tenantId === Number(wanted)) : undefined;
  if (wanted && !membership) refuse(403, '您不属于该租户');
  return {
    accountId,
    id: membership?.id ?? 0,
    name: account.name,
    phone: account.phone,
    tenantId: membership?.tenantId ?? 0,
    projectIds: membership?.projectIds ?? [],
    unitId: membership?.unitId,
    role: membership?.role,
    rights: membership?.rights ?? {},
  };
};

export const rightsOf = (caller: Caller, target: string): string[] =>
  caller.rights[target] ?? caller.rights['*'] ?? [];

/** Any one of the rights is enough. */
export const requireRight = (caller: Caller, target: string, ...rights: string[]): void => {
  if (!rights.some(right => rightsOf(caller, target).includes(right))) refuse(403, '您没有操作权限');
};
