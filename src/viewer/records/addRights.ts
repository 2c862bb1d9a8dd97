import type { Id } from '@/core/billTypes';
import { DOCTYPE_MODEL } from '@/framework/constants';
import { ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import type { RecordFeature, readPageType } from '@/services/bimPages';
import { isEquipmentModify, isMeasurementCreate, isQualityCreate, isSafetyCreate } from '@/services/rights';

type Page = ReturnType<typeof readPageType>;

const MAY_CREATE: Record<RecordFeature, () => boolean> = {
  QUALITY: isQualityCreate,
  SECURITY: isSafetyCreate,
  MEASUREMENT: isMeasurementCreate,
  EQUIPMENT: isEquipmentModify,
};

/** Whether a touch also marks the very point. On models only quality and safety keep it. */
export const picksPoint = ({ purpose, feature }: Page, isModel: boolean): boolean => {
  if (purpose === 'show' || !feature) return false;
  return (!isModel || feature === 'QUALITY' || feature === 'SECURITY') && MAY_CREATE[feature]();
};

/** A form has its own rights; a file that has left the project takes no more records. */
export const mayAdd = async ({ purpose, feature }: Page, docType: number, fileId: Id): Promise<boolean> => {
  if (!feature || (purpose === 'records' && !MAY_CREATE[feature]())) return false;
  if (docType !== DOCTYPE_MODEL || platform.os === 'web' || !OfflineStateUtil.isOnLine()) return true;
  return !(await new ModelManagerBase().isModelDelete(fileId).catch(() => false));
};
