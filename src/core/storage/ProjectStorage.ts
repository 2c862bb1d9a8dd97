/*
 * Remembers which project is chosen and keeps what belongs to projects and tenants: rights,
 * refusals, recent and unsent projects, version ids, server addresses and company lists.
 * `loadProject` supplies the scope for most of it, and `inProject` can override that scope for the
 * length of one synchronous call. Rights and refusals are maps by scope, changed through `setPart`
 * so that a write merges with what another browser window stored for other scopes. Some values are
 * stored as JSON text and read back with `loadJson`, others as plain values, so a getter has to
 * match its setter. Menus are held in memory alone.
 */
import type { Id, MenuNode, ProjectInfo, RightSet, Segment, TenantId } from '@/core/types';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL, docTypeToBaseUrl } from '@/framework/constants';
import { isSameId } from '../isSameId';
import { AccountStorage } from './AccountStorage';

type ServerConfig = { drawingBaseUrl?: string; modelBaseUrl?: string };

const ORDER_LENGTH = 3;
const RECENT_LENGTH = 11;

/**
 * Wraps the given array without copying it, so later changes to the array show here too. Codes
 * must match exactly, including case.
 */
export class AuthorityList {
  constructor(public items: unknown[] = []) {}

  size(): number {
    return this.items.length;
  }

  contains(code: string): boolean {
    return this.items.includes(code);
  }
}

/** The chosen project, the rights in it and what is remembered about it. */
export class ProjectStorage extends AccountStorage {
  enterprise = 'enterprise';
  project = 'project';
  /**
   * By portal kind, with '' for the default one. Nothing of it is stored, so menus have to be set
   * again after each start.
   */
  private appMenus: Record<string, Record<string, MenuNode>> = {};

  /**
   * Missing or empty text gives the default itself; text that is not valid JSON throws.
   */
  protected loadJson<Value>(key: string, defaultValue: Value): Value {
    const text = this.getItem(key);
    return text ? JSON.parse(text) : defaultValue;
  }

  /**
   * An id of null, undefined, 0 or '' is stored as '0', the value that `hasChoose` and
   * `isCurrentProject` take for no project.
   */
  saveProject(id: Id | null | undefined, name: string): void {
    // Not saved yet, as the next call saves both; id and name reach the disk in one write.
    this.setItem(`currentProject${this.user}`, String(id || '0'), false);
    this.setItem(`currentProjectName${this.user}`, String(name));
  }

  /**
   * Set only while `inProject` runs its callback, otherwise null.
   */
  private projectOfWork: string | null = null;

  /** What `make` opens at once, such as tables and folders, belongs to that project, whichever is current. */
  inProject<Result>(id: Id, make: () => Result): Result {
    // Kept so that a nested call returns to the project of the outer one, also when `make` throws.
    // Work that `make` continues after an await no longer sees the override, because it is undone
    // as soon as `make` returns its promise.
    const outer = this.projectOfWork;
    this.projectOfWork = String(id);
    try {
      return make();
    } finally {
      this.projectOfWork = outer;
    }
  }

  /** The scope of every key that belongs to a project. */
  loadProject = (): string => {
    // Comes before the portal check, so work for a project keeps its scope even while the user is
    // in the enterprise portal.
    if (this.projectOfWork) return this.projectOfWork;
    return this.isEnterprisePortal() ? this.enterprise : this.loadItem(`currentProject${this.user}`, '0');
  };
  loadCurrentProjectName = (): string => this.loadItem(`currentProjectName${this.user}`, '首页');
  /**
   * Ids are compared as text, so 42 and '42' match. While no project is chosen the answer is
   * false, even for an id of '0'.
   */
  isCurrentProject = (id?: Id | null): boolean =>
    !!id && this.loadProject() !== '0' && this.loadProject() === String(id);

  /**
   * A tenant is needed in both cases; a project is needed only outside the enterprise portal.
   */
  hasChoose(): boolean {
    if (this.loadTenant() === '0') return false;
    return this.isEnterprisePortal() || this.loadProject() !== '0';
  }

  setProjectListByTenant = (pageKey: string, text: string) =>
    this.setItem(`tenantProjectList${this.user}${pageKey}`, text);
  getProjectListByTenant = (pageKey: string): string | undefined =>
    this.getItem(`tenantProjectList${this.user}${pageKey}`);

  /**
   * By user and last tenant, so the same project lists are kept apart for each tenant.
   */
  private projectListKey = (name: string) => `${name}${this.user}${this.loadLastTenant()}`;

  /** The projects in which something may wait to be sent, or was refused. */
  getUnsentProjects = (): string[] => {
    // Without a stored list the answer is empty; recent projects are added only to a list that
    // lacks the `knowsRefused` mark.
    const known: string[] | undefined = this.getItem(this.projectListKey('unsentProjects'));
    if (!known || this.getItem(this.projectListKey('knowsRefused'))) return known ?? [];
    // An older app forgot those in which something was refused.
    const recent = (this.getProjectRecentList() ?? []).map(({ id }) => String(id));
    // Known ['1', '2'] with recent 2 and 3 gives ['1', '2', '3'].
    return [...new Set([...known, ...recent])];
  };
  isUnsentProject = (id: Id): boolean => this.getUnsentProjects().includes(String(id));
  /**
   * Expects the id as text, since the list holds text and is searched by exact match. When nothing
   * changes, neither the list nor the mark is written.
   */
  setUnsentProject(id: string, isUnsent: boolean): void {
    const known = this.getUnsentProjects();
    if (known.includes(id) === isUnsent) return;
    const projects = isUnsent ? [...known, id] : known.filter(other => other !== id);
    this.setItem(this.projectListKey('unsentProjects'), projects);
    // From now on the stored list stands alone. Without the mark, a project just taken out could
    // return through the recent ones.
    this.setItem(this.projectListKey('knowsRefused'), true);
  }

  /** The user's tenants, each for `inTenant`: in any of them something may wait. */
  getTenantInfos = (): string[] =>
    (this.loadUserInfo().accountInfo?.userTenants ?? []).map(value => JSON.stringify({ value }));

  /**
   * The newest comes first and an earlier entry of the same project goes. With length 3, saving B
   * into [A, B, C] gives [B, A, C], and saving D then gives [D, B, A].
   */
  private rememberProject(key: string, project: ProjectInfo, length: number): void {
    const older: ProjectInfo[] = this.getItem(key) ?? [];
    const others = older.filter(known => !isSameId(known.id, project.id));
    this.setItem(key, [project, ...others].slice(0, length));
  }

  saveProjectOrder = (project: ProjectInfo) =>
    this.rememberProject(this.projectListKey('ProjectOrderList'), project, ORDER_LENGTH);
  getProjectOrderList = (): ProjectInfo[] | undefined =>
    this.getItem(this.projectListKey('ProjectOrderList'));
  saveProjectRecent = (project: ProjectInfo) =>
    this.rememberProject(this.projectListKey('ProjectRecentList'), project, RECENT_LENGTH);
  getProjectRecentList = (): ProjectInfo[] | undefined =>
    this.getItem(this.projectListKey('ProjectRecentList'));

  private refusedKey = (tenantId: TenantId) => `refusedScopes${this.user}${tenantId}`;
  /** Whether the user was refused a project, or the portal, when its rights were loaded last. */
  isScopeRefused = (scope: Id, tenantId: TenantId = this.loadLastTenant()): boolean =>
    !!this.getItem(this.refusedKey(tenantId))?.[String(scope)];
  setScopeRefused(scope: Id, tenantId: TenantId, isRefused: boolean): void {
    // False is passed on as undefined, which makes `setPart` drop the scope, so the map holds
    // refusals only. An unchanged state costs no write.
    if (this.isScopeRefused(scope, tenantId) !== isRefused)
      this.setPart(this.refusedKey(tenantId), String(scope), isRefused || undefined);
  }

  saveServerConfig = (config: ServerConfig, tenantId: TenantId) =>
    this.setItem(`serverConfigData${tenantId}${this.user}`, JSON.stringify(config));
  loadServerConfig = (tenantId: TenantId): ServerConfig =>
    this.loadJson(`serverConfigData${tenantId}${this.user}`, {});
  drawingBaseUrl = (): string | undefined => this.loadServerConfig(this.loadLastTenant()).drawingBaseUrl;
  modelBaseUrl = (): string | undefined => this.loadServerConfig(this.loadLastTenant()).modelBaseUrl;
  /** Where the server has its models, drawings or documents. */
  docBaseUrl = (docType: number): string => {
    const told: Record<number, string | undefined> = {
      [DOCTYPE_DRAWING]: this.drawingBaseUrl(),
      [DOCTYPE_MODEL]: this.modelBaseUrl(),
    };
    // A missing or empty address falls back to the built-in one, as does a document type other
    // than drawing and model.
    return told[docType] || docTypeToBaseUrl(docType);
  };
  saveLocalConfig = (config: object, tenantId: TenantId) =>
    this.setItem(`localConfigData${tenantId}${this.user}`, JSON.stringify(config));
  loadLocalConfig = (tenantId: TenantId): object =>
    this.loadJson(`localConfigData${tenantId}${this.user}`, {});

  private get rightsKey(): string {
    return `actionRights${this.user}`;
  }

  /**
   * One map for all scopes of the user: scope, then code, then the list of rights, as in { 1001: {
   * X: ['BrowseAll'] } }.
   */
  private loadRights = (): Record<string, RightSet> => this.loadItem(this.rightsKey, {});

  /** With an empty code the given list itself, so that callers can wrap rights fetched from the server. */
  loadAuthority(code: string | null, defaultItems: unknown[] = [], scope: Id | null = null): AuthorityList {
    return code ? this.loadAuthorityWithDefault(code, defaultItems, scope) : new AuthorityList(defaultItems);
  }

  loadAuthorityWithDefault(code: string, defaultItems: unknown[], scope: Id | null = null): AuthorityList {
    const items = this.loadRights()[String(scope ?? this.loadProject())]?.[String(code)];
    // A stored empty list counts like a missing one, so storing [] brings the defaults back rather
    // than denying them.
    return new AuthorityList(items?.length ? items : defaultItems);
  }

  /** The codes under which something is stored of the scope. */
  listAuthorities = (scope: Id): string[] => Object.keys(this.loadRights()[String(scope)] ?? {});

  /** Without a code nothing changes but the write: the end of a batch made with `save` false. */
  setActionRights(
    code: string | null,
    rights?: unknown[] | null,
    save = true,
    scope: Id | null = null,
  ): void {
    const scopeKey = String(scope ?? this.loadProject());
    // Copied, so that the right set already held in memory is not changed in place.
    const rightSet = { ...this.loadRights()[scopeKey] };
    // An empty list is stored under its code, while null or undefined removes the code.
    if (code && rights) rightSet[String(code)] = rights;
    else if (code) delete rightSet[String(code)];
    // The scope as a whole is the part that is written. With `save` false the new rights already
    // count in memory and reach the disk with a later write.
    this.setPart(this.rightsKey, scopeKey, rightSet, save);
  }

  /**
   * Codes absent from the new set are gone afterwards, unlike with `setActionRights`, which
   * touches one code.
   */
  setActionRightsAll(scope: Id | null, rightSet: RightSet): void {
    this.setPart(this.rightsKey, String(scope ?? this.loadProject()), rightSet);
  }

  /**
   * Without `all` only the current scope goes: `setPart` without a value drops that part and keeps
   * the rights in other projects.
   */
  clearActionRights(all = false): void {
    if (all) return this.removeItem(this.rightsKey);
    this.setPart(this.rightsKey, this.loadProject());
  }

  setAppMenus(menus: Record<string, MenuNode>, portalKind = ''): void {
    this.appMenus[portalKind] = menus;
  }

  getAppMenus = (portalKind = ''): Record<string, MenuNode> => this.appMenus[portalKind] ?? {};

  /**
   * The base address is part of the key because models and drawings of one project have separate
   * versions.
   */
  private versionKey = (name: string, project: Id, baseUrl: string) =>
    `${name}${this.user}${project}${baseUrl}`;

  /**
   * A version seen again becomes the latest but keeps its place in the list: 7, 8, 7 leaves 7 as
   * the latest and [7,8] as the list. Ids are compared strictly, so 7 and '7' would be two
   * entries.
   */
  setLatestVersionId(project: Id, versionId: Id, baseUrl: string): void {
    const known: Id[] = this.loadJson(this.versionKey('versionIdArr', project, baseUrl), []);
    const versions = known.includes(versionId) ? known : [...known, versionId];
    this.setItem(this.versionKey('latestVersionId', project, baseUrl), versionId, false);
    this.setItem(this.versionKey('versionIdArr', project, baseUrl), JSON.stringify(versions));
  }

  getLatestVersionId = (project: Id, baseUrl: string): Id | undefined =>
    this.getItem(this.versionKey('latestVersionId', project, baseUrl));
  getModelLatestVersionId = () => this.getLatestVersionId(this.loadProject(), this.docBaseUrl(DOCTYPE_MODEL));
  getDrawingLatestVersionId = () =>
    this.getLatestVersionId(this.loadProject(), this.docBaseUrl(DOCTYPE_DRAWING));
  getVersionIdArrStr = (project: Id, baseUrl: string): string | undefined =>
    this.getItem(this.versionKey('versionIdArr', project, baseUrl));

  /**
   * Built on each access, so it follows a change of project or user.
   */
  private get lastSegmentKey(): string {
    return `__KEY_LAST_SEGMENT${this.loadProject()}${this.user}`;
  }

  setLastSegment = (segment: Segment) => this.setItem(this.lastSegmentKey, JSON.stringify(segment));
  getLastSegment = (): Segment | undefined => this.loadJson(this.lastSegmentKey, undefined);

  /**
   * These lists are kept by tenant, without the user, so accounts of the same tenant on one device
   * share them.
   */
  saveDepartments = (list: unknown[]) =>
    this.setItem(`__KEY_departments${this.loadTenant()}`, JSON.stringify(list));
  getDepartments = (): unknown[] => this.loadJson(`__KEY_departments${this.loadTenant()}`, []);
  saveCompanies = (projectId: Id, list: unknown[]) =>
    this.setItem(`__KEY_BUILD_COMPANY${this.loadTenant()}_${projectId}`, JSON.stringify(list));
  getCompanies = (projectId: Id): unknown[] =>
    this.loadJson(`__KEY_BUILD_COMPANY${this.loadTenant()}_${projectId}`, []);
  saveCompanyPersons = (key: string, list: unknown[]) =>
    this.setItem(`__KEY_BUILD_COMPANY_PERSON${this.loadTenant()}_${key}`, JSON.stringify(list));
  getCompanyPersons = (key: string): unknown[] =>
    this.loadJson(`__KEY_BUILD_COMPANY_PERSON${this.loadTenant()}_${key}`, []);
  /**
   * Stored as it is, not as JSON text, so it must be read with `getItem` and not `loadJson`.
   */
  saveSegmentAndConstrutorCode = (key: string, code: string) =>
    this.setItem(`__KEY_BUILD_COMPANY_SEGMENT${this.loadTenant()}_${key}`, code);
  getSegmentAndConstrutorCode = (key: string): string | undefined =>
    this.getItem(`__KEY_BUILD_COMPANY_SEGMENT${this.loadTenant()}_${key}`);
}
