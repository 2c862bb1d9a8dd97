/*
 * Describes how a quality bill is shown in the shared detail pages: its info rows, the first entry
 * of its history and the wording around deadlines. The description object goes to detailPages,
 * which returns the two page components, and to detailReducer, whose state is registered under the
 * same slice name. The rows and the first entry are functions, so they are worked out anew from
 * the bill they are given.
 */
import type { Reducer } from 'redux';
import type { DetailKind } from '@/bills/detail/DetailKind';
import { detailPages } from '@/bills/detail/detailPages';
import { detailReducer } from '@/bills/detail/detailState';
import { relatedRows } from '@/bills/detail/relatedRows';
import { partyRows, toTypeName } from '@/bills/detail/timeline';
import type { InspectionInfo } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import { TYPE_INSPECTION_NAME } from '@/framework/constants';
import { FLAW_LEVELS } from './FlawLevelRow';
import { qualityList } from './qualityList';

/** A check point that was written by hand has no standards. */
const standardsOf = ({ qualityCheckpointId, qualityCheckpointName }: InspectionInfo) =>
  Number(qualityCheckpointId) > 0
    ? () => storage.pushNext(null, 'QualityStandardsPage', { qualityCheckpointId, qualityCheckpointName })
    : undefined;

export const qualityDetail: DetailKind = {
  list: qualityList,
  slice: 'qualityInfo',
  typeNames: TYPE_INSPECTION_NAME,
  describeLoadFailure,

  // Naming qualityDetail inside its own initializer works because this function runs only after
  // the constant is set; calling it during the initialization would throw.
  rows: info => [
    { label: '标段：', value: info.segmentName as string },
    { label: '单据类型：', value: toTypeName(qualityDetail, info.inspectionType) },
    { label: '质检项目：', value: info.qualityCheckpointName as string, onInfo: standardsOf(info) },
    { label: '单体：', value: info.buildingName as string },
    ...relatedRows(info),
    ...partyRows(info, '检查单位：'),
  ],
  // A flawLevel whose key is not in FLAW_LEVELS, or none at all, leaves the name undefined instead
  // of throwing.
  firstEntry: ({ description, flawLevel }) => ({
    billType: '检查',
    description,
    flawLevel: FLAW_LEVELS.find(({ key }) => key === flawLevel)?.name,
  }),
  deadlineLabel: '整改期限：',
  noDeadline: '',
  noAssigneeSeconds: 1.5,
};

const { DetailPage, StepPage } = detailPages(qualityDetail);

/**
 * The pages are wrapped in functions that return the component, while the reducer key is taken
 * from the slice, so renaming the slice moves both together.
 */
export const qualityDetailFeature = {
  pages: { QualityDetailPage: () => DetailPage, NewReviewPage: () => StepPage },
  reducers: { [qualityDetail.slice]: detailReducer(qualityDetail) as Reducer },
};
