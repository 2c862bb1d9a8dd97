import type { TenantId } from '@/core/types';

/** Asks under another tenant than the current one; "0" or nothing stands for the current one. */
export const tenantHeader = (tenantId?: TenantId | null): { headers?: Record<string, string> } =>
  tenantId && String(tenantId) !== '0' ? { headers: { 'X-PERIX-TENANT': String(tenantId) } } : {};
