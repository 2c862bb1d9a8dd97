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
  icon?: string;
  path?: string;
  children?: (string | number)[];
  [field: string]: unknown;
}

/** Codes of the rights in a scope, and beside them the scope's menus and modules. */
export type RightSet = Record<string, unknown[]>;

export interface MessageNumberInfo {
  noticeCount?: number;
  markupCount?: number;
}
