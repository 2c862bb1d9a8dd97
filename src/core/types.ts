/** Ids come as numbers from the server and as texts out of tables and addresses. */
export type Id = string | number;

/**
 * The same person has one id in the account service and another inside each tenant. Marked apart,
 * because a mix-up goes unnoticed until a user has two tenants.
 */
export type MembershipId = (string | number) & { readonly idOf?: 'membership' };
export type TenantId = (string | number) & { readonly idOf?: 'tenant' };

export interface UserTenant {
  /** The user's own id inside the tenant; bills name it as their creator. */
  id: MembershipId;
  tenantId: TenantId;
  tenantName: string;
}

export interface TenantEntry {
  key: string;
  value: UserTenant;
}

export interface UserInfo {
  klvAccountId: string | number;
  username: string;
  initPassword?: boolean;
  accountInfo?: {
    name: string;
    phone?: string;
    klvAccountId?: string | number;
    userTenants: UserTenant[];
  };
}

export interface ProjectInfo {
  id: string | number;
  name: string;
  [field: string]: unknown;
}

export interface Segment {
  id: string | number;
  name: string;
  buildingIds?: string;
  [field: string]: unknown;
}

export interface MenuNode {
  id: string | number;
  parentId?: string | number | null;
  type?: string;
  name?: string;
  code?: string;
  moduleCode?: string;
  showType?: number | null;
  ignoreAuth?: boolean;
  isModule?: boolean;
  icon?: string;
  path?: string;
  children?: (string | number)[];
  [field: string]: unknown;
}

export interface AppModuleInfo {
  code: string;
  name: string;
  extData?: {
    /** Codes of modules whose rights are loaded together with this one's. */
    refModules?: string[] | null;
    baseUrl?: string;
    type?: string;
    [field: string]: unknown;
  } | null;
  /** The module's rights are stored. */
  loaded?: boolean;
}

/** Codes of the rights in a scope, and beside them the scope's menus and modules. */
export type RightSet = Record<string, unknown[]>;

export interface MessageNumberInfo {
  noticeCount?: number;
  markupCount?: number;
}

/** One page of a list; pages count from 0. */
export interface PageResult<Item> {
  content: Item[];
  last: boolean;
  first?: boolean;
  totalPages?: number;
  totalElements?: number;
  size?: number;
  numberOfElements?: number;
}

export interface Floor {
  id: Id;
  code: string;
  name: string;
  /** Its place in the building, from 1. */
  orderNum: number;
}

export interface Building {
  id: Id;
  code: string;
  name: string;
  projectId?: Id;
  /** Only in the list with details. */
  floors?: Floor[] | null;
  [field: string]: unknown;
}

/** A company that the tenant works with. */
export interface Partner {
  id: Id;
  code: string;
  name: string;
  alias?: string;
  [field: string]: unknown;
}

/** A member of a unit. */
export interface CoperationRole {
  id: Id;
  /** The member's id within the tenant, as bills name it. */
  userId: MembershipId;
  name: string;
  phone?: string;
  loginName?: string;
  title?: string;
  active: boolean;
  [field: string]: unknown;
}

/** A company's part in one project. */
export interface CoperationCorp {
  id: Id;
  /** Names the unit in bills. */
  deptId: Id;
  coperationId: Id;
  coperationName: string;
  coperationCode?: string;
  coperationAuthEnum: string;
  coperationRoles?: CoperationRole[] | null;
}

export interface DictItem {
  code: string;
  name: string;
  [field: string]: unknown;
}

/** An uploaded file as the record that owns it keeps it. */
export interface AttachmentRef {
  objectId: string;
  name: string;
  extension: string;
  length: number;
  digest: string;
  targetId: Id;
  targetType: string;
  uploadId: string;
  uploadTime: number;
}
