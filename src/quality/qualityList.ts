import { submitFromList } from '@/bills/create/submitFromList';
import type { ListKind } from '@/bills/list/ListKind';
import { SearchHistory } from '@/core/SearchHistory';
import {
  TYPE_CODE_QUALITY_ACCEPTANCE,
  TYPE_CODE_QUALITY_INSPECTION,
  TYPE_CODE_QUALITY_PRACTICE,
} from '@/framework/constants';
import { BimFileEntry } from '@/services/BimFileEntry';
import { qualityBills } from '@/services/qualityService';
import {
  isCreateRectify,
  isCreateReview,
  isQualityAcceptCreate,
  isQualityBrowser,
  isQualityCheckCreate,
  isQualityCreate,
  isQualityDelete,
  isQualityPracticeCreate,
} from '@/services/rights';
import { qualityCreate } from './qualityCreate';

const MAY_CREATE: Record<string, (() => boolean) | undefined> = {
  [TYPE_CODE_QUALITY_INSPECTION]: isQualityCheckCreate,
  [TYPE_CODE_QUALITY_ACCEPTANCE]: isQualityAcceptCreate,
  [TYPE_CODE_QUALITY_PRACTICE]: isQualityPracticeCreate,
};

/** Quality bills in lists, cards and searches. */
export const qualityList: ListKind = {
  name: 'quality',
  slice: 'qualityList',
  bills: qualityBills,
  atCheckpoint: ({ id }) => ({ qualityCheckpointId: id }),
  submitFromList: (id, inspectionType) => submitFromList(qualityCreate, id, inspectionType),

  mayBrowse: isQualityBrowser,
  mayCreate: inspectionType => (inspectionType ? !!MAY_CREATE[inspectionType]?.() : isQualityCreate()),
  mayDelete: isQualityDelete,
  mayRectify: isCreateRectify,
  mayReview: isCreateReview,

  flags: { [TYPE_CODE_QUALITY_ACCEPTANCE]: '隐蔽验收', [TYPE_CODE_QUALITY_PRACTICE]: '优秀做法' },
  title: '质检清单',
  createPage: 'NewPage',
  detailPage: 'QualityDetailPage',
  searchPage: 'QualitySearchPage',
  openNextStep: (id, createType) => BimFileEntry.showNewReviewPage(null, id, createType),

  historyType: SearchHistory.SEARCH_TYPE_QUALITY,
  searchHint: '请输入构件名称/质检项',
};
