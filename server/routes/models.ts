/*
 * Registers the routes of models, integrations, packages and view tokens on one router, in the
 * order of the list.
 */
import { integrationRoutes } from '../models/integrationRoutes';
import { modelRoutes } from '../models/modelRoutes';
import { packageRoutes } from '../models/packageRoutes';
import { viewTokenRoutes } from '../models/viewTokens';
import type { Router } from '../routing';

export const modelStoreRoutes = (router: Router): void => {
  for (const addRoutes of [modelRoutes, integrationRoutes, packageRoutes, viewTokenRoutes]) addRoutes(router);
};
