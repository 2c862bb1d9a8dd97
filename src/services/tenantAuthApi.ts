import * as admin from '@/api/admin';
import * as antiepidemic from '@/api/antiepidemic';
import * as designPhases from './designPhases';
import * as dictionaries from './dictionaries';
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
};
