import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import type { IncomingHttpHeaders } from 'node:http';
import type { UnitType } from './organisation';
import { DAY_MS } from './period';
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
  /** When codes were sent to the phone lately. */
  codeTimes?: number[];
}

interface Token {
  token: string;
  accountId: number;
  lastUse: number;
}

const ALLOWED_FAILURES = 5;
const LOCK_MS = 10 * 60 * 1000;
const UNUSED_TOKEN_MS = 30 * DAY_MS;
const HOUR_MS = 60 * 60 * 1000;

export interface Work {
  /** The unit that the user works for, by its id in the tenant. */
  unitId?: number;
  /** What the unit does: the rights are for that. */
  unitType?: UnitType;
  /** Codes of the rights by module target; "*" stands for every target. */
  rights: Record<string, string[]>;
}

export interface Membership extends Work {
  accountId: number;
  tenantId: number;
  role?: string;
  projectIds: number[];
  /** He may supervise in one project and construct in another. */
  inProjects?: Record<number, Work>;
}

export interface Caller extends Work {
  accountId: number;
  /** The user's id within the tenant: what bills name as their creator. */
  id: number;
  name: string;
  phone: string;
  tenantId: number;
  projectIds: number[];
  role?: string;
  inProjects?: Record<number, Work>;
  /** Colleagues in the project of the request who can't take their steps. */
  absentIds?: number[];
}

export const RIGHTS_WITHOUT_UNIT: Work['rights'] = { '*': ['BrowseAll'] };

/** Who may delete projects manages the tenant, whatever company he works for. */
export const isManager = ({ rights }: Work): boolean =>
  !!(rights.Domvale_Project_List ?? rights['*'])?.includes('DeleteAll');

/** What somebody does in a project, or did there last. */
export const workIn = (person: Membership | Caller, projectId: number): Work =>
  person.inProjects?.[projectId] ?? person;

/** The caller with his work and his rights in that project. */
export const inProject = (caller: Caller, projectId: number): Caller => {
  const { unitId, unitType, rights } = workIn(caller, projectId);
  return { ...caller, unitId, unitType, rights };
};

export const hashPassword = (password: string): string => {
  const salt = randomBytes(16).toString('hex');
  return `${salt}:${scryptSync(password, salt, 32).toString('hex')}`;
};

export const isPassword = (password: unknown, stored: string): boolean => {
  const [salt, digest] = stored.split(':');
  return timingSafeEqual(scryptSync(String(password ?? ''), salt, 32), Buffer.from(digest, 'hex'));
};

/** Wherever a password is asked for, wrong ones count. Answers how long the account is locked, if it is. */
export const tryPassword = (
  records: Records,
  { id }: Stored<Account>,
  password: unknown,
): { isRight: boolean; lockedFor?: number } => {
  const accounts = records.of<Account>('accounts');
  const { password: stored, lockedUntil = 0, failedLogins = 0 } = accounts.get(id) as Stored<Account>;
  const remaining = lockedUntil - Date.now();
  if (remaining > 0) return { isRight: false, lockedFor: remaining };
  const isRight = isPassword(password, stored);
  const failures = isRight ? 0 : failedLogins + 1;
  const isLocked = failures >= ALLOWED_FAILURES;
  accounts.update(id, {
    failedLogins: isLocked ? 0 : failures,
    lockedUntil: isLocked ? Date.now() + LOCK_MS : undefined,
  });
  return { isRight, lockedFor: isLocked ? LOCK_MS : undefined };
};

/** People sign in by their login name or their phone number. */
export const findAccount = (records: Records, username: unknown): Stored<Account> | undefined => {
  const accounts = records.of<Account>('accounts');
  return accounts.find('login', username) ?? accounts.find('phone', username);
};

const KINDS = [/[0-9]/, /[a-z]/i, /[^0-9a-z]/i];

export const isAcceptablePassword = (password: unknown): password is string =>
  typeof password === 'string' &&
  password.length >= 6 &&
  password.length <= 20 &&
  KINDS.filter(kind => kind.test(password)).length >= 2;

export const createToken = (records: Records, accountId: number): string => {
  const token = randomBytes(24).toString('hex');
  records.of<Token>('tokens').insert({ token, accountId, lastUse: Date.now() });
  return token;
};

/** A portal that opens the app names its user beside the token: "ZEMH5_<login>_<time>_<token>". */
const readToken = ({ authorization = '' }: IncomingHttpHeaders) => {
  const text = /^Bearer (.+)$/.exec(authorization)?.[1] ?? '';
  const [, login, token = text] = /^ZEMH5_([^_]+)_[^_]+_([^_]+)$/.exec(text) ?? [];
  return { login, token };
};

/** A changed password ends every sign-in made with the old one, but for that of who changed it. */
export const dropTokens = (records: Records, accountId: number, headers: IncomingHttpHeaders = {}): void => {
  const kept = readToken(headers).token;
  for (const { id } of records
    .of('tokens')
    .list()
    .filter(known => known.accountId === accountId && known.token !== kept)) {
    records.of('tokens').remove(id);
  }
};

const isNamed = (account: Account | undefined, login: string) =>
  account !== undefined && [account.login, account.phone].includes(login);

/** The account of a token that is still in use. */
const openToken = (records: Records, text: string): number | undefined => {
  const tokens = records.of<Token>('tokens');
  const known = tokens.find('token', text);
  if (!known) return undefined;
  const { id, accountId, lastUse = Date.now() - HOUR_MS } = known;
  const unusedFor = Date.now() - lastUse;
  if (unusedFor > UNUSED_TOKEN_MS) {
    tokens.remove(id);
    return undefined;
  }
  if (unusedFor >= HOUR_MS) tokens.update(id, { lastUse: Date.now() });
  return accountId;
};

export const findAccountId = (records: Records, headers: IncomingHttpHeaders): number => {
  const { login, token } = readToken(headers);
  const accountId = openToken(records, token);
  const isTrusted =
    accountId !== undefined && (!login || isNamed(records.of<Account>('accounts').get(accountId), login));
  return isTrusted ? accountId : refuse(401, '登录已失效，请重新登录');
};

/** Where no project is named, all that he may in any of his. Whoever comes back to one has his rights again. */
const rightsInTenant = (membership: Membership): Work['rights'] => {
  if (isManager(membership)) return membership.rights;
  const works = membership.projectIds.map(id => workIn(membership, id).rights);
  if (works.length === 0) return RIGHTS_WITHOUT_UNIT;
  const targets = new Set(works.flatMap(rights => Object.keys(rights)));
  return Object.fromEntries(
    [...targets].map(one => [one, [...new Set(works.flatMap(rights => rights[one] ?? rights['*'] ?? []))]]),
  );
};

/** An account as it is now in the tenant that is asked for, if any. */
export const callerOf = (records: Records, accountId: number, tenant: unknown): Caller => {
  const account = records.of<Account>('accounts').get(accountId) ?? refuse(401, '账户不存在');
  const memberships = records
    .of<Membership>('memberships')
    .list()
    .filter(one => one.accountId === accountId);
  const membership = tenant ? memberships.find(one => one.tenantId === Number(tenant)) : undefined;
  if (tenant && !membership) refuse(403, '您不属于该租户');
  return {
    accountId,
    id: membership?.id ?? 0,
    name: account.name,
    phone: account.phone,
    tenantId: membership?.tenantId ?? 0,
    projectIds: membership?.projectIds ?? [],
    unitId: membership?.unitId,
    unitType: membership?.unitType,
    role: membership?.role,
    inProjects: membership?.inProjects,
    rights: membership ? rightsInTenant(membership) : {},
  };
};

export const findCaller = (records: Records, headers: IncomingHttpHeaders): Caller =>
  callerOf(records, findAccountId(records, headers), headers['x-perix-tenant']);
