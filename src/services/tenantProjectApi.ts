import type { TenantId } from '@/core/types';

export const changeTenantAndProject = async (
  _tenantId: TenantId,
  _projectId: string | number,
): Promise<boolean> => true;

export const notificationsDevices = async (_onlyWhenChanged = false): Promise<void> => undefined;
