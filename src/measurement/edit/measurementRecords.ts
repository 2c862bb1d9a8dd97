import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import type {
  Judgement,
  MeasurementInfo,
  MeasurementItemRecord,
  MeasurementStateInfo,
} from '@/core/measurementTypes';

const hasNoResult = ({ isOk }: MeasurementItemRecord) => isOk === null || isOk === undefined;

export const UNMEASURED = '还有部分实测细项未完成，全部测量完成后再点击下一步';

/** Of a whole bill: there is none before each of its items has one. */
export const resultOf = (records: MeasurementItemRecord[]): Judgement => {
  if (records.length === 0 || records.some(hasNoResult)) return null;
  return records.every(({ isOk }) => isOk);
};

/** The items as they were measured, with all that other programs keep in them, but not as a part of an earlier review. */
export const toRecords = ({ id, items }: MeasurementInfo): MeasurementItemRecord[] =>
  (items ?? []).map(item => ({ ...item, inspectionId: id, type: undefined, reviewId: undefined }));

export const replaceRecord = (
  records: MeasurementItemRecord[],
  record: MeasurementItemRecord,
): MeasurementItemRecord[] => records.map(known => (isSameId(known.itemId, record.itemId) ? record : known));

export interface Rectification {
  lastRectificationDate?: number | null;
  constructionCompanyId?: Id | null;
  constructionCompanyName?: string | null;
  responsibleUserId?: Id | null;
  responsibleUserName?: string | null;
  responsibleUserTitle?: string | null;
}

/**
 * The result of a bill, with who has to rectify it; without a rectification whatever was set for one goes. Where none
 * is needed, the bill may still tell who did the last one.
 */
export const toStateInfo = (
  inspectionId: Id | undefined,
  isOk: Judgement,
  rectification?: Rectification | null,
  needRectification = !!rectification,
): MeasurementStateInfo => ({
  inspectionId,
  isOk,
  needRectification,
  lastRectificationDate: rectification?.lastRectificationDate ?? null,
  constructionCompanyId: rectification?.constructionCompanyId ?? null,
  constructionCompanyName: rectification?.constructionCompanyName ?? null,
  responsibleUserId: rectification?.responsibleUserId ?? null,
  responsibleUserName: rectification?.responsibleUserName ?? null,
  responsibleUserTitle: rectification?.responsibleUserTitle ?? null,
});
