import { getMeasurementInventoryDrawingPositions } from '@/api/measurement';
import { qualityCalls } from '@/api/quality';
import { safetyCalls } from '@/api/safety';
import type { BillName } from '@/core/billTypes';
import type { Id } from '@/core/types';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import {
  Measurement_Check,
  Quality_Accept,
  Quality_Check,
  Quality_Practice,
  Safety_Accept,
  Safety_Check,
  Safety_Practice,
} from '../rights/rightCodes';
import type { CacheRun } from './CacheRun';
import { measurementOfflineDownload } from './measurementOfflineDownload';
import { keepMeasurements, keepPositions } from './placedRecords';
import { qualityOfflineDownload } from './qualityOfflineDownload';
import { safetyOfflineDownload } from './safetyOfflineDownload';

/** What work without a network needs to know of a kind of bills, beside the bills themselves. */
interface BillData {
  /** Who may browse one of these may see the kind. */
  targets: string[];
  /** What its forms offer to choose from. */
  keepChoices(run: CacheRun): Promise<unknown>;
  /** Keeps where its bills lie on a model, and answers the elements. */
  keepOnModel(run: CacheRun, fileId: Id): Promise<Id[]>;
  keepOnDrawing(run: CacheRun, fileId: Id): Promise<unknown>;
}

export const billData: Record<BillName, BillData> = {
  quality: {
    targets: [Quality_Check, Quality_Accept, Quality_Practice],
    keepChoices: qualityOfflineDownload,
    keepOnModel: keepPositions(keys.qualityElements, qualityCalls.getElements),
    keepOnDrawing: keepPositions(keys.qualityDots, qualityCalls.getDrawingPositions),
  },
  safety: {
    targets: [Safety_Check, Safety_Accept, Safety_Practice],
    keepChoices: safetyOfflineDownload,
    keepOnModel: keepPositions(keys.safetyElements, safetyCalls.getElements),
    keepOnDrawing: keepPositions(keys.safetyDots, safetyCalls.getDrawingPositions),
  },
  measurement: {
    targets: [Measurement_Check],
    keepChoices: measurementOfflineDownload,
    keepOnModel: keepMeasurements,
    keepOnDrawing: keepPositions(keys.measurementDots, getMeasurementInventoryDrawingPositions),
  },
};
