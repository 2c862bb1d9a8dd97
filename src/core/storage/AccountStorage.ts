import type { MembershipId, TenantEntry, TenantId, UserInfo } from '@/core/types';
import { BaseStorage } from './BaseStorage';

/** So long another window may take to hear of a change. */
const ECHO_MS = 3000;

/** The choice of a tenant, and of the portal or a project in it. */
const CHOICE = [
  'currentTenant',
  'lastTenant',
  'currentTenantInfo',
  'partalType',
  'currentProject',
  'currentProjectName',
];

/** Who is signed in. Most keys belong to an account and carry its id. */
export class AccountStorage extends BaseStorage {
  protected isSecret(key: string): boolean {
    return key === 'loginToken' || key.startsWith('offlineToken');
  }

  protected isOfWindow(key: string): boolean {
    return CHOICE.some(name => key === name + this.user);
  }

  /** The part of a key that belongs to the account. */
  protected get user(): string {
    return `_${this.getUserId()}_`;
  }

  /** The part of a key that belongs to the typed user name. */
  protected get userName(): string {
    return String(this.getCurrentUsername());
  }

  getUserId = (): string => this.loadItem('userId', '0');
  getLoginToken = (): string => this.loadItem('loginToken', '');
  isLogin = (): boolean => this.getLoginToken() !== '';

  /** The last sign-in that ended here, and when. */
  private givenUp = { token: '', at: Number.NEGATIVE_INFINITY };
  private isSignedOutHere = false;

  /** Changing the account switches every key of the account at once. */
  saveLoginToken(token: string, userId: string | number = '0'): void {
    const before = this.getLoginToken();
    if (before && before !== token) this.givenUp = { token: before, at: performance.now() };
    this.isSignedOutHere = false;
    this.setItem('guide', '1');
    this.setItem('userId', userId);
    this.setItem('loginToken', token);
  }

  /**
   * In no other window, since a portal is about to sign somebody in: there a form may be open, which only another user
   * closes.
   */
  signOutHere(): void {
    this.leavePortal();
    Object.assign(this.storageData, { userId: '0', loginToken: '' });
    this.isSignedOutHere = true;
  }

  /** Tells when somebody else has signed in, or the user out, in another window of the browser. */
  followSignIn(onChange: () => void): () => void {
    return this.followOthers(({ userId = '0', loginToken }) => {
      if (this.isSignedOutHere) return;
      // The same user has signed in once more.
      if (String(userId) === String(this.getUserId())) this.storageData.loginToken = loginToken;
      // The other window has written at the same moment, and had not heard of the change yet.
      else if (loginToken === this.givenUp.token && performance.now() - this.givenUp.at < ECHO_MS)
        this.saveLoginToken(this.getLoginToken(), this.getUserId());
      else onChange();
    });
  }

  saveGuide(): void {}
  isGuide = (): boolean => this.getItem('guide') === '1';

  saveOfflineToken = (token: string, accountId: string | number) =>
    this.setItem(`offlineToken${accountId}`, token);
  /** Earlier versions kept them in browsers too, where they outlived the sign-out. */
  forgetOfflineTokens(): void {
    const keys = Object.keys(this.storageData).filter(key => key.startsWith('offlineToken'));
    for (const key of keys) this.removeItem(key);
  }

  getOfflineToken = (accountId: string | number): string => this.loadItem(`offlineToken${accountId}`, '');

  saveLoginUserName = (name = '') => this.setItem('loginUserName', name);
  getLoginUserName = (): string => this.loadItem('loginUserName', '');

  saveLoginInner = (flag: unknown = null) => this.setItem('loginInner', flag ? '1' : '0');
  isLoginInner = (): string | undefined => this.getItem('loginInner');

  saveCurrentUsername = (name: string) => this.setItem('currentAccountUsername', name);
  getCurrentUsername = (): string | undefined => this.getItem('currentAccountUsername');

  /** A salted digest by which a password can be checked without a network; never the password. */
  saveAccountInfo = (userName: string, verifier: PasswordVerifier) =>
    this.setItem(`accountInfo${userName}`, verifier);
  getAccountInfo = (userName: string): PasswordVerifier | undefined => this.getItem(`accountInfo${userName}`);
  /** Of whoever signed in last with a network. */
  saveCurrentAccountInfo = (key: string, value: PasswordVerifier) =>
    this.setItem('currentAccountInfo', { key, value });
  getCurrentAccountInfo = (): { key: string; value: PasswordVerifier } | undefined =>
    this.getItem('currentAccountInfo');

  saveAccountUserInfo = (key: string, info: UserInfo) => this.setItem(`accountUserInfo${key}`, info);
  getAccountUserInfo = (key: string): UserInfo | undefined => this.getItem(`accountUserInfo${key}`);

  /** This device names the account's tables and folders by its first user name. A server can change that later. */
  saveUserInfo(info: UserInfo): void {
    const username = this.loadUserInfo().username || info.username;
    this.setItem(`userInfo${this.user}`, { ...info, username });
  }

  loadUserInfo = (): Partial<UserInfo> => this.loadItem(`userInfo${this.user}`, {});

  savePortalType = (type: string) => this.setItem(`partalType${this.user}`, type);
  loadPortalType = (): string | undefined => this.getItem(`partalType${this.user}`);
  isEnterprisePortal = (): boolean => this.loadPortalType() === 'enterprise';

  private tenantOfWork: string | null = null;

  /** What `make` opens and asks belongs to that tenant, given as `loadTenantInfo` answers it. */
  inTenant<Result>(tenantInfo: string, make: () => Result): Result {
    const outer = this.tenantOfWork;
    this.tenantOfWork = tenantInfo;
    try {
      return make();
    } finally {
      this.tenantOfWork = outer;
    }
  }

  saveTenant = (id?: MembershipId | null) => this.setItem(`currentTenant${this.user}`, String(id || '0'));
  /** The user's membership in the tenant; `loadLastTenant` answers the tenant itself. */
  loadTenant = (): MembershipId & string =>
    this.tenantOfWork
      ? (String(this.currentTenant().id) as MembershipId & string)
      : this.loadItem(`currentTenant${this.user}`, '0');

  saveLastTenant = (id?: TenantId | null) => this.setItem(`lastTenant${this.user}`, String(id || '0'));
  /** The current tenant, not the one before; `loadTenant` answers the user's membership in it. */
  loadLastTenant = (): TenantId & string =>
    this.tenantOfWork
      ? (String(this.currentTenant().tenantId) as TenantId & string)
      : this.loadItem(`lastTenant${this.user}`, '0');
  isCurrentTenant = (id?: TenantId | null): boolean =>
    !!id && String(id) !== '0' && String(id) === this.loadLastTenant();

  saveTenantInfo = (text: string) => this.setItem(`currentTenantInfo${this.user}`, String(text));
  loadTenantInfo = (): string => this.tenantOfWork ?? this.loadItem(`currentTenantInfo${this.user}`, '0');
  /** The chosen tenant, or nothing before the choice. */
  currentTenant(): Partial<TenantEntry['value']> {
    return JSON.parse(this.loadTenantInfo())?.value ?? {};
  }

  saveLastTenantInfo = (text: string) => this.setItem(`lastTenantInfo${this.user}`, String(text));
  loadLastTenantInfo = (): string => this.loadItem(`lastTenantInfo${this.user}`, '0');
  saveTenantInfoRefresh = (text: string) =>
    this.setItem(`currentTenantInfoRefresh${this.user}`, String(text));
  loadTenantInfoRefresh = (): string => this.loadItem(`currentTenantInfoRefresh${this.user}`, '0');

  private leavePortal(): void {
    if (!this.isEnterprisePortal()) return;
    this.saveTenant('0');
    this.saveLastTenant('0');
    this.saveTenantInfo(JSON.stringify({ value: {} }));
    this.savePortalType('');
  }

  /** The account's tenant, project and rights stay and apply again at its next sign-in. */
  logout(): void {
    this.leavePortal();
    this.saveLoginToken('', '0');
  }

  setDeviceToken = (token: string) => this.setItem(`deviceToken${this.user}`, token);
  getDeviceToken = (): string | undefined => this.getItem(`deviceToken${this.user}`);
}

export interface PasswordVerifier {
  salt: string;
  digest: string;
}
