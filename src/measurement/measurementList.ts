/*
 * Describes measurements to the generic bill list, on top of what `billKinds.measurement` already
 * says of them; the reducer, the search page and the row actions work from this object.
 */
import { billKinds } from '@/bills/kinds';
import type { ListKind } from '@/bills/list/ListKind';
import { SearchHistory } from '@/core/SearchHistory';
import { MEASUREMENT_CLASSIFY_STATUS_LIST } from '@/framework/billStates';
import { isMeasurementCreate } from '@/services/rights';
import { submitFromList } from './edit/measurementDetailActions';
import { MeasurementListCell } from './MeasurementListCell';

/** Measurements in lists, cards and searches. */
export const measurementList: ListKind = {
  ...billKinds.measurement,
  slice: 'measurementList',
  atCheckpoint: () => ({}),
  submitFromList,

  flags: {},
  title: '抽检清单',
  searchPage: 'MeasurementSearchPage',

  historyType: SearchHistory.SEARCH_TYPE_MEASUREMENT,
  searchHint: '单体/楼层/构件名称',

  tabs: MEASUREMENT_CLASSIFY_STATUS_LIST,
  Card: MeasurementListCell,
  showsAllFound: true,
  // The right is looked up at each call; a plain string would fix the answer when the module
  // loads.
  describeEmpty: () => (isMeasurementCreate() ? '暂无数据，点击“+”按钮新建' : '暂无数据'),
};
