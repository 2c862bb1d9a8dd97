import { submitFromList } from '@/bills/create/submitFromList';
import type { ListKind } from '@/bills/list/ListKind';
import { SearchHistory } from '@/core/SearchHistory';
import {
  TYPE_CODE_QUALITY_ACCEPTANCE,
  TYPE_CODE_QUALITY_INSPECTION,
  TYPE_CODE_QUALITY_PRACTICE,
} from '@/framework/constants';
import { BimFileEntry } from '@/services/BimFileEntry';
import {
  isSafetyAcceptCreate,
  isSafetyBrowser,
  isSafetyCheckCreate,
  isSafetyCreate,
  isSafetyCreateRectify,
  isSafetyCreateReview,
  isSafetyDelete,
  isSafetyPracticeCreate,
} from '@/services/rights';
import { safetyBills } from '@/services/safetyService';
import { safetyCreate } from './safetyCreate';

const MAY_CREATE: Record<string, (() => boolean) | undefined> = {
  [TYPE_CODE_QUALITY_INSPECTION]: isSafetyCheckCreate,
  [TYPE_CODE_QUALITY_ACCEPTANCE]: isSafetyAcceptCreate,
  [TYPE_CODE_QUALITY_PRACTICE]: isSafetyPracticeCreate,
};

/** Safety bills in lists, cards and searches. */
export const safetyList: ListKind = {
  name: 'safety',
  slice: 'safetyListReducer',
  bills: safetyBills,
  atCheckpoint: ({ id, name }) => ({ checkpointId: id, checkpointName: name }),
  submitFromList: (id, inspectionType) => submitFromList(safetyCreate, id, inspectionType),

  mayBrowse: isSafetyBrowser,
  mayCreate: inspectionType => (inspectionType ? !!MAY_CREATE[inspectionType]?.() : isSafetyCreate()),
  mayDelete: isSafetyDelete,
  mayRectify: isSafetyCreateRectify,
  mayReview: isSafetyCreateReview,

  flags: { [TYPE_CODE_QUALITY_ACCEPTANCE]: '隐蔽验收', [TYPE_CODE_QUALITY_PRACTICE]: '优秀做法' },
  title: '安全隐患',
  createPage: 'SafetyCreatePage',
  detailPage: 'SafetyDetailPage',
  searchPage: 'SafetySearchPage',
  openNextStep: (id, createType, inspectionType) =>
    BimFileEntry.showNewSafetyReviewPage(null, id, createType, inspectionType),

  historyType: SearchHistory.SEARCH_TYPE_SAFETY,
  searchHint: '地点/隐患项目/隐患类型/构件名称',
};
