/*
 * Reads a tenant's configuration, modules and portal menus, and the modules that carry given tags.
 * Each function builds a path and hands it on: the configuration goes through requestJSON as one
 * record, the rest through requestList as lists. tenantHeader adds the tenant where a function
 * takes one.
 */
import { requestJSON } from '@/core/http';
import { toQuery } from '@/core/toQuery';
import type { AppModuleInfo, MenuNode, TenantId } from '@/core/types';
import { requestList } from './requestList';
import { tenantHeader } from './tenantHeader';

export interface BasisConfig {
  drawingBaseUrl?: string;
  modelBaseUrl?: string;
}

export interface TaggedModule {
  code: string;
  tags: string[] | null;
}

/** The server wraps the record once more: `answer.data.data`. */
export const getBasisConfig = (tenantId?: TenantId, name = 'Domvale_Mobile_Config') =>
  requestJSON<{ data?: BasisConfig } | null>(`/basis/sysconfig/configs/${name}`, tenantHeader(tenantId));

/**
 * The codes travel as one parameter: ['a', 'b'] is sent as codes=a,b and not as a repeated key.
 */
export const getBasisModules = (codes: string[], tenantId?: TenantId) =>
  requestList<AppModuleInfo>(`/app/modules${toQuery({ codes: codes.join(',') })}`, tenantHeader(tenantId));

/** An empty list for the portal "enterprise" means that the tenant has none. */
export const getBasisPortalsMenus = (tenantId: TenantId, portalType: 'project' | 'enterprise') =>
  requestList<MenuNode>(
    `/app/portals/menus/byPortalType${toQuery({ portalType, portalPlatform: 'MOBILE' })}`,
    tenantHeader(tenantId),
  );

export const getBasisModuleAuthsTagsModules = (tags: string[]) =>
  requestList<TaggedModule>(
    `/app//moduleAuths/tags/modules${toQuery({ tags: tags.join(','), platform: 'MOBILE' })}`,
  );
