/*
 * Serves quality bills and the basic data around them, from the server or from the device. The
 * bill operations come from the single `qualityBills` service. The reads of basic data with an
 * offline branch choose at call time between `qualityCalls` and a new `BasicDataCache`, while the
 * summaries and statistics have no cache branch here. Callers see one function either way, but the
 * unwrapping differs: some reads return plain lists, others pass on whatever the chosen source
 * answers.
 */
import { getBimFileUrl } from '@/api/attachment';
import { getQualityInventoryCurrentDeptType as askDeptType, qualityCalls } from '@/api/quality';
import type { BillFile, Id } from '@/core/billTypes';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { requireCached } from './basicData/NotCached';
import { billService } from './bills/billService';
import { ofProject } from './bills/ofProject';
import { billSources } from './bills/sources';
import { onlineOnly } from './onlineOnly';
import { getCompaniesList } from './projectBasics';

export const qualityBills = billService(billSources.quality);

/**
 * These functions are taken off the object and called without it, so none of them may rely on
 * `this` being the service.
 */
export const {
  getAll: getQualityInspectionAll,
  getDetail: getQualityInspectionDetail,
  getInspectionAndPracticeSummary,
  search: searchQualityData,
  createSaveInspection,
  createSubmitInspection,
  editSaveInspection,
  editSubmitInspection,
  createDeleteInspection,
  createSubmitRepair,
  editSubmitRepair,
  deleteRepair,
  getRepairInfo,
  createSubmitReview,
  editSubmitReview,
  deleteReview,
  getReviewInfo,
  rectificationAssignment: qualityRectificationAssignment,
} = qualityBills;

/**
 * A function, not a constant: the state is asked anew at each call, so a change of connection
 * counts from the next read on.
 */
const isOnline = () => OfflineStateUtil.isOnLine();

/** Units that inspect. */
export const getInspectionCompanies = async (projectId: Id) =>
  (isOnline()
    ? (await qualityCalls.getInspectionCompanies(projectId)).data
    : requireCached(await new BasicDataCache().getInspectionCompany())) ?? [];

/** Units that construct. */
export const getSupporters = async (projectId: Id) =>
  requireCached(await getCompaniesList(projectId, 'SGDW'))?.data ?? [];

/**
 * Unlike `getInspectionCompanies`, this does not unwrap `data` or put an empty list in place of a
 * missing answer. Offline, `projectId` goes unused.
 */
export const getCheckPoints = (projectId: Id) =>
  isOnline() ? qualityCalls.getCheckPoints(projectId) : new BasicDataCache().getCheckPoints();
export const getStandardsItems = async (templateId: Id) =>
  isOnline()
    ? qualityCalls.getStandardsItems(templateId)
    : requireCached(await new BasicDataCache().getStandards(templateId), '该检查点的质检标准');
/**
 * Offline, the model file alone is the key.
 */
export const getElements = (projectId: Id, modelFileId: Id) =>
  isOnline()
    ? qualityCalls.getElements(projectId, modelFileId)
    : new BasicDataCache().getQualityModelHistory(modelFileId);
export const getBluePrintDots = (projectId: Id, drawingFileId: Id) =>
  isOnline()
    ? qualityCalls.getDrawingPositions(projectId, drawingFileId)
    : new BasicDataCache().getBlueprintDots(drawingFileId);
/**
 * The API function has the same name, hence its import as `askDeptType`; without the alias the two
 * declarations would clash.
 */
export const getQualityInventoryCurrentDeptType = (projectId: Id) =>
  isOnline() ? askDeptType(projectId) : new BasicDataCache().getQualityInventoryCurrentDeptType(projectId);
export const getQualityInspectionSummary = onlineOnly(qualityCalls.getSummary);
export const getQualityCheckpointsProject = onlineOnly(qualityCalls.getCheckpointsProject);

/** Photos with the addresses under which they can be shown now; one without keeps what it had. */
export const getEditInspectionFileUrl = (files?: BillFile[] | null): Promise<BillFile[]> =>
  Promise.all(
    (files ?? []).map(async file => ({
      ...file,
      url: (file.objectId && (await getBimFileUrl(file.objectId))) || file.url,
    })),
  );

/**
 * Each is called once, at load, with a statistic's name, and `ofProject` wraps what it returns.
 */
const { statistic, companyStatistic } = qualityCalls;

export const getQualityFlawTrend = ofProject(companyStatistic('flawTrend'));
export const getQualityFlawStatusDistribution = ofProject(companyStatistic('flawStatusDistribution'));
export const getQualityFlawLevelDistribution = ofProject(companyStatistic('flawLevelDistribution'));
export const getQualityConstructionCompanyDistribution = ofProject(
  statistic('constructionCompanyDistribution'),
);
export const getQualityTimelyCompletionRateDistribution = ofProject(
  statistic('timelyCompletionRateDistribution'),
);
