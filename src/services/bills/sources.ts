import { measurementCalls, measurementCallsWith } from '@/api/measurement';
import { qualityCalls, qualityCallsWith } from '@/api/quality';
import { safetyCalls, safetyCallsWith } from '@/api/safety';
import type { BillName } from '@/core/billTypes';
import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { SecurityOfflineStore } from '@/offline/bills/SecurityOfflineStore';
import { MEASUREMENT_BILLS, QUALITY_BILLS, SAFETY_BILLS } from '@/offline/bills/StoredKind';
import { DbSchema } from '@/offline/DbSchema';
import type { BillBatchType } from '../billDownloads/OfflineDownloadBatch';
import type { BillFeature } from '../bimPages';
import type { BillSource } from './BillSource';
import { readStaged } from './readStaged';

/** Safety has a name of its own in each of three places; what is stored there keeps it. */
export interface KindSource extends BillSource {
  /** In the stored downloads. */
  batchType: BillBatchType;
  /** In the page types of models and drawings. */
  feature: BillFeature;
  /** The table of the downloads that have come to their end. */
  getConditionName(): string;
}

export const billSources: Record<BillName, KindSource> = {
  quality: {
    calls: qualityCalls,
    callsWith: qualityCallsWith,
    openStore: () => new QualityOfflineStore(),
    syncType: QUALITY_BILLS.type,
    batchType: 'quality',
    feature: 'QUALITY',
    getConditionName: DbSchema.getQualityConditionName,
  },
  safety: {
    calls: safetyCalls,
    callsWith: safetyCallsWith,
    openStore: () => new SecurityOfflineStore(),
    syncType: SAFETY_BILLS.type,
    batchType: 'security',
    feature: 'SECURITY',
    getConditionName: DbSchema.getSecurityConditionName,
  },
  measurement: {
    calls: measurementCalls,
    callsWith: measurementCallsWith,
    readStaged,
    openStore: () => new MeasurementOfflineStore(),
    syncType: MEASUREMENT_BILLS.type,
    batchType: 'measurement',
    feature: 'MEASUREMENT',
    getConditionName: DbSchema.getMeasurementConditionName,
  },
};
