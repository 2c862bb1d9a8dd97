import { antiEpidemicFeature } from '@/antiepidemic';
import { docsPackage } from '@/docs';
import { facilityPackage } from '@/facility';
import { inspectionFormPackage } from '@/inspectionForms';
import { measurementPackage } from '@/measurement';
import { projectPackage } from '@/project';
import { qualityPackage } from '@/quality';
import { safetyPackage } from '@/safety';
import { statisticsPackage } from '@/statistics';
import { enterprisePackage } from '@/statistics/portal';
import { reportsPackage } from '@/statistics/reports';
import { syncPackage } from '@/sync';
import { viewerPackage } from '@/viewer';
import type { FeaturePackage } from './FeaturePackage';

/** The features behind the first screens. Their pages are listed by name in `laterNames`. */
export const laterPackages: FeaturePackage[] = [
  projectPackage,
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
];
