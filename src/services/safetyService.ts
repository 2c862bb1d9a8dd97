/*
 * Binds the general bill functions to the safety source and chooses, call by call, between the
 * server and the downloaded data. The lookups ask for the connection state each time they run, so
 * a change of state counts from the next call on. Offline reads go through a new BasicDataCache
 * each time, and no result is kept here. The statistics at the end are put together once, at
 * import, from call factories that ofProject wraps.
 */
import { loadSafetyLurkingPerilAddressDict, loadSafetyLurkingPerilTypeDict } from '@/api/dictionaries';
import * as api from '@/api/safety';
import type { Id } from '@/core/billTypes';
import { features } from '@/core/features';
import { isSameId } from '@/core/isSameId';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { requireCached } from './basicData/NotCached';
import { billService } from './bills/billService';
import { ofProject } from './bills/ofProject';
import { billSources } from './bills/sources';
import { onlineOnly } from './onlineOnly';

export const safetyBills = billService(billSources.safety);

/**
 * Taken out of the object, these are called without safetyBills as their receiver, so none of them
 * may rely on `this`.
 */
export const {
  getAll: getSafetyInventoryAll,
  getDetail: getSafetyInspectionDetail,
  getInspectionAndPracticeSummary: getSafetyInspectionAndPracticeSummary,
  search: searchSafetyData,
  createSaveInspection: createSaveSafetyInspection,
  createSubmitInspection: createSubmitSafetyInspection,
  editSaveInspection: editSaveSafetyInspection,
  editSubmitInspection: editSubmitSafetyInspection,
  createDeleteInspection: createDeleteSafetyInspection,
  createSubmitRepair: createSubmitSafetyRepair,
  editSubmitRepair: editSubmitSafetyRepair,
  deleteRepair: deleteSafetyRepair,
  getRepairInfo: getSafetyRepairInfo,
  createSubmitReview: createSubmitSafetyReview,
  editSubmitReview: editSubmitSafetyReview,
  deleteReview: deleteSafetyReview,
  getReviewInfo: getSafetyReviewInfo,
  rectificationAssignment: safetyRectificationAssignment,
} = safetyBills;

export { getSupporters as getSafetySupporters } from './qualityService';

const isOnline = () => OfflineStateUtil.isOnLine();

export const getSafetyLocation = () =>
  isOnline() ? loadSafetyLurkingPerilAddressDict() : new BasicDataCache().getSecurityAddresses();
export const getSafetyType = () =>
  isOnline() ? loadSafetyLurkingPerilTypeDict() : new BasicDataCache().getSecurityLurkingPerilTypes();

export const getSafetyLurkingPerilItems = () =>
  isOnline() ? api.getSafetyLurkingPerilItems() : new BasicDataCache().getSecurityLurkingPerilItems();

/** Offline it is looked up in the downloaded catalogue. */
export const getSafetyLurkingPerilItem = async (id: Id): Promise<api.LurkingPerilItem | null> => {
  if (isOnline()) return (await api.getSafetyLurkingPerilItem(id)).data;
  // A catalogue without an answer counts as an empty one, so the caller gets null and no error,
  // the same as for an unknown id.
  const items: api.LurkingPerilItem[] = (await getSafetyLurkingPerilItems())?.data ?? [];
  return items.find(item => isSameId(item.id, id)) ?? null;
};

/** Units that inspect. */
export const getSafetyInspectionCompanies = async (projectId: Id) =>
  (isOnline()
    ? await api.safetyCalls.getInspectionCompanies(projectId)
    : requireCached(await new BasicDataCache().getSecurityInspectionCompany(projectId))
  )?.data ?? [];

/**
 * Offline the project id goes unused: the cache is asked by the model file alone, and for the dots
 * below by the drawing file alone.
 */
export const getSafetyElements = (projectId: Id, modelFileId: Id) =>
  isOnline()
    ? api.safetyCalls.getElements(projectId, modelFileId)
    : new BasicDataCache().getSafetyModelHistory(modelFileId);
export const getSafetyBluePrintDots = (projectId: Id, drawingFileId: Id) =>
  isOnline()
    ? api.safetyCalls.getDrawingPositions(projectId, drawingFileId)
    : new BasicDataCache().getSafetyBluePrintDots(drawingFileId);
export const getSafetyInspectionSummary = onlineOnly(api.safetyCalls.getSummary);

/**
 * Both are factories: given the name of a distribution, they return the call that ofProject then
 * wraps.
 */
const { statistic, companyStatistic } = api.safetyCalls;
const statusDistribution = ofProject(companyStatistic('lurkingPerilStatusDistribution'));

export const getSafetyLurkingPerilTrend = ofProject(companyStatistic('lurkingPerilTrend'));
/**
 * While exeptAccepted() holds, the caller's type is dropped: (from, to, type, company) goes out as
 * (from, to, 'inspection', company). The feature is asked at each call, and the borrowed type
 * keeps the signature equal to that of the wrapped call.
 */
export const getSafetyLurkingPerilStatusDistribution: typeof statusDistribution = (from, to, type, company) =>
  statusDistribution(from, to, features.exeptAccepted() ? 'inspection' : type, company);
export const getSafetyLurkingPerilTypeDistribution = ofProject(
  companyStatistic('lurkingPerilTypeDistribution'),
);
export const getSafetyConstructionCompanyDistribution = ofProject(
  statistic('constructionCompanyDistribution'),
);
export const getSafetyTimelyCompletionRateDistribution = ofProject(
  statistic('timelyCompletionRateDistribution'),
);
