/*
 * Describes to the shared detail pages how a safety bill is shown: its rows, its type names, its
 * labels and what a failed load means. Rows are worked out from the bill on each call, with
 * nothing stored between. The same description yields the pages and the reducer, which the package
 * index merges in as one feature.
 */
import type { Reducer } from 'redux';
import type { DetailKind, InfoRow } from '@/bills/detail/DetailKind';
import { detailPages } from '@/bills/detail/detailPages';
import { detailReducer } from '@/bills/detail/detailState';
import { relatedRows } from '@/bills/detail/relatedRows';
import { partyRows, toTypeName } from '@/bills/detail/timeline';
import type { InspectionInfo } from '@/core/billTypes';
import type { RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import { type LoadFailure, NO_RIGHT } from '@/forms/describeLoadFailure';
import { TYPE_CODE_QUALITY_INSPECTION, TYPE_SAFETY_INSPECTION_NAME } from '@/framework/constants';
import { formatUnixtimestamp } from '@/framework/formatTime';
import type { ChosenHazard } from './safetyCreateData';
import { safetyList } from './safetyList';

/** One under the other, with the label before the first. */
const hazardRows = ({ lurkingPerilItems }: InspectionInfo): InfoRow[] =>
  ((lurkingPerilItems as ChosenHazard[] | null | undefined) ?? []).map(({ id, name }, index) => ({
    label: index === 0 ? '隐患项目：' : '',
    value: name,
    // Passes id and name alone, so the standards page fetches the rest itself. There is no
    // navigation at hand here, hence the null.
    onInfo: () => storage.pushNext(null, 'SafetyStandardsPage', { id, name }),
  }));

/**
 * A 403 means the user lacks the right, where trying again would not help; other failures offer a
 * retry. Errors without a response, such as a lost connection, fall into the second group.
 */
const describeLoadFailure = async (error: unknown): Promise<LoadFailure> =>
  (error as RequestError).response?.status === 403 ? NO_RIGHT : { text: '加载失败', canRetry: true };

export const safetyDetail: DetailKind = {
  list: safetyList,
  slice: 'safetyInfoReducer',
  typeNames: TYPE_SAFETY_INSPECTION_NAME,
  describeLoadFailure,

  // The order here is the order on the screen. A missing or empty building name leaves out its
  // row, and without hazards there is none for them; two hazards give two rows, the second with an
  // empty label. The reference to safetyDetail inside is fine, as it is read when rows is called,
  // after the constant has been set.
  rows: info => [
    { label: '标段：', value: info.segmentName as string },
    { label: '单据类型：', value: toTypeName(safetyDetail, info.inspectionType) },
    { label: '地点：', value: info.addressName as string },
    ...(info.buildingName ? [{ label: '单体：', value: info.buildingName as string }] : []),
    { label: '隐患类型：', value: info.lurkingPerilTypeName as string },
    ...hazardRows(info),
    ...partyRows(info, info.inspectionType === TYPE_CODE_QUALITY_INSPECTION ? '巡检单位：' : '验收单位：'),
    { label: '现场描述：', value: info.description },
    { label: '提交时间：', value: formatUnixtimestamp(info.commitTime) },
    ...relatedRows(info),
  ],
  firstEntry: () => ({ billType: '巡检' }),
  deadlineLabel: '整改期：',
  noDeadline: null,
  noAssigneeSeconds: 1,
};

/**
 * Made once at module level, so the pages keep their identity between renders.
 */
const { DetailPage, StepPage } = detailPages(safetyDetail);

/**
 * The reducer's key is taken from the slice of the description, so the two cannot drift apart.
 */
export const safetyDetailFeature = {
  pages: { SafetyDetailPage: () => DetailPage, SafetyNewReviewPage: () => StepPage },
  reducers: { [safetyDetail.slice]: detailReducer(safetyDetail) as Reducer },
};
