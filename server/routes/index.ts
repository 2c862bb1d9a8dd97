/*
 * Collects the route functions of the server's feature modules into a single list, so that one
 * loop with a router can set up the whole interface. Each function registers its own paths, and
 * nothing is registered by importing a module.
 */
import { objectRoutes } from '../objects';
import type { Router } from '../routing';
import { accountRoutes } from './account';
import { adminRoutes } from './admin';
import { antiEpidemicRoutes } from './antiepidemic';
import { appInfoRoutes } from './appInfo';
import { attachmentRoutes } from './attachment';
import { boardRoutes } from './boards';
import { buildingPlanRoutes } from './buildingPlan';
import { buildingRoutes } from './buildings';
import { deviceRoutes } from './devices';
import { dictionaryRoutes } from './dictionaries';
import { documentRoutes } from './documents';
import { equipmentRoutes } from './equipment';
import { facilityRoutes } from './facility';
import { inspectionFormRoutes } from './inspectionForms';
import { markupRoutes } from './markups';
import { measurementRoutes } from './measurement';
import { menuRoutes } from './menus';
import { messageRoutes } from './messages';
import { modelStoreRoutes } from './models';
import { passwordResetRoutes } from './passwordReset';
import { planRoutes } from './plan';
import { projectBasicsRoutes } from './projectBasics';
import { qualityRoutes } from './quality';
import { safetyRoutes } from './safety';
import { unitRoutes } from './units';
import { weeklyReportRoutes } from './weeklyReports';

/**
 * A module answers requests only if its function stands here, so an import alone is not enough.
 * The entries for facility and equipment are separate: their paths differ by one letter,
 * facilityAcceptances for the bills with steps and facilityAcceptance for the arrival records.
 * objectRoutes comes from outside this folder.
 */
export const routes: ((router: Router) => void)[] = [
  accountRoutes,
  appInfoRoutes,
  adminRoutes,
  menuRoutes,
  deviceRoutes,
  passwordResetRoutes,
  objectRoutes,
  documentRoutes,
  markupRoutes,
  modelStoreRoutes,
  projectBasicsRoutes,
  unitRoutes,
  buildingRoutes,
  dictionaryRoutes,
  attachmentRoutes,
  messageRoutes,
  facilityRoutes,
  qualityRoutes,
  safetyRoutes,
  equipmentRoutes,
  measurementRoutes,
  inspectionFormRoutes,
  boardRoutes,
  planRoutes,
  buildingPlanRoutes,
  weeklyReportRoutes,
  antiEpidemicRoutes,
];
