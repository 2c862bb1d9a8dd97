import type { ListKind } from '@/bills/list/ListKind';
import { SearchHistory } from '@/core/SearchHistory';
import { storage } from '@/core/storage';
import { MEASUREMENT_CLASSIFY_STATUS_LIST } from '@/framework/billStates';
import { CREATE_TYPE_REVIEW } from '@/framework/constants';
import { measurementBills } from '@/services/measurementService';
import {
  isMeasurementBrowser,
  isMeasurementCheckDelete,
  isMeasurementCreate,
  isMeasurementCreateRectify,
  isMeasurementCreateReview,
} from '@/services/rights';
import { submitFromList } from './edit/measurementDetailActions';
import { MeasurementListCell } from './MeasurementListCell';

/** Measurements in lists, cards and searches. */
export const measurementList: ListKind = {
  name: 'measurement',
  slice: 'measurementList',
  bills: measurementBills,
  atCheckpoint: () => ({}),
  submitFromList,

  mayBrowse: isMeasurementBrowser,
  mayCreate: isMeasurementCreate,
  mayDelete: (_type, qcState) => isMeasurementCheckDelete(qcState),
  mayRectify: isMeasurementCreateRectify,
  mayReview: isMeasurementCreateReview,

  flags: {},
  title: '抽检清单',
  createPage: 'MeasurementPartialPage',
  detailPage: 'MeasurementDetailPage',
  searchPage: 'MeasurementSearchPage',
  openNextStep: (id, createType) => {
    // A review measures the failed items again.
    if (createType === CREATE_TYPE_REVIEW)
      storage.pushNext(null, 'MeasurementReviewCreatePage', { item: { value: { id } } });
    else storage.pushNext(null, 'MeasurementRectificationCreatePage', { qualityCheckListId: id, createType });
  },

  historyType: SearchHistory.SEARCH_TYPE_MEASUREMENT,
  searchHint: '单体/楼层/构件名称',

  tabs: MEASUREMENT_CLASSIFY_STATUS_LIST,
  Card: MeasurementListCell,
  showsAllFound: true,
  describeEmpty: () => (isMeasurementCreate() ? '暂无数据，点击“+”按钮新建' : '暂无数据'),
};
