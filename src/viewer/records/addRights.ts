import type { Id } from '@/core/billTypes';
import { DOCTYPE_MODEL } from '@/framework/constants';
import { ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import type { RecordFeature, readPageType } from '@/services/bimPages';
import { recordKinds } from './recordKinds';

type Page = ReturnType<typeof readPageType>;

/** Of these a model shows only at which element they are. */
const WITHOUT_POINT: RecordFeature[] = ['MEASUREMENT', 'EQUIPMENT'];

/** Whether a touch also marks the very point. */
export const picksPoint = ({ purpose, feature }: Page, isModel: boolean): boolean => {
  if (purpose === 'show' || !feature) return false;
  return !(isModel && WITHOUT_POINT.includes(feature)) && recordKinds[feature].mayCreate();
};

/** A form has its own rights; a file that has left the project takes no more records. */
export const mayAdd = async ({ purpose, feature }: Page, docType: number, fileId: Id): Promise<boolean> => {
  if (!feature || (purpose === 'records' && !recordKinds[feature].mayCreate())) return false;
  if (docType !== DOCTYPE_MODEL || platform.os === 'web' || !OfflineStateUtil.isOnLine()) return true;
  return !(await new ModelManagerBase().isModelDelete(fileId).catch(() => false));
};
