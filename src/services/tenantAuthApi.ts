import { changePwd } from '@/api/account';
import * as admin from '@/api/admin';
import * as antiepidemic from '@/api/antiepidemic';
import type { TenantId } from '@/core/types';
import * as designPhases from './designPhases';
import * as dictionaries from './dictionaries';
import { getProjectsAvailable } from './projectBasics';
import * as rights from './rights';
import * as tenantProjectApi from './tenantProjectApi';

/** All that is asked about the user's tenant and what he may do there, under one name. */
export const tenantAuthApi = {
  ...tenantProjectApi,
  ...rights,
  ...designPhases,
  ...dictionaries,
  ...admin,
  ...antiepidemic,
  changePwd,
  getProjects: (page: number, size: number, tenantId?: TenantId) =>
    getProjectsAvailable(page, size, '', tenantId),
};
