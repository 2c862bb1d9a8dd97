import type { Reducer } from 'redux';
import { accountPackage } from '@/account';
import { antiEpidemicFeature } from '@/antiepidemic';
import type { PageEntry } from '@/core/storage';
import { docsPackage } from '@/docs';
import { facilityPackage } from '@/facility';
import { homePackage } from '@/home';
import { inspectionFormPackage } from '@/inspection_form';
import { measurementPackage } from '@/measurement';
import { projectPackage } from '@/project';
import { qualityPackage } from '@/quality';
import { safetyPackage } from '@/safety';
import { statisticsPackage } from '@/statistics';
import { enterprisePackage } from '@/statistics/portal';
import { reportsPackage } from '@/statistics/reports';
import { syncPackage } from '@/sync';
import { uiPackage } from '@/ui';
import { viewerPackage } from '@/viewer';
import { galleryPackage } from './gallery';

/** What a feature hands to the app: its pages by route name, its slices and its section views. */
export interface FeaturePackage {
  pages?: Record<string, PageEntry>;
  reducers?: Record<string, Reducer>;
  views?: Record<string, PageEntry>;
}

/** A later page or slice of the same name replaces an earlier one. */
export const featurePackages: FeaturePackage[] = [
  uiPackage,
  accountPackage,
  projectPackage,
  homePackage,
  qualityPackage,
  safetyPackage,
  measurementPackage,
  inspectionFormPackage,
  docsPackage,
  facilityPackage,
  statisticsPackage,
  antiEpidemicFeature,
  enterprisePackage,
  reportsPackage,
  syncPackage,
  viewerPackage,
  galleryPackage,
];
