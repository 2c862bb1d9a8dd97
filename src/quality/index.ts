/*
 * Gathers what the quality module offers into one object: pages, reducers and a list row. The
 * create and detail features bring their own pages and reducers, which are spread in first, so an
 * entry below with the same key would replace theirs. Pages and the row view are given as
 * functions that return the component when called.
 */
import type { Reducer } from 'redux';
import { elementBillsPage } from '@/bills/list/elementBillsPage';
import { billListReducer } from '@/bills/list/listState';
import { CheckPointListPage } from './checkPoints/CheckPointListPage';
import { CheckPointPage } from './checkPoints/CheckPointPage';
import { checkPointListReducer } from './checkPoints/checkPointList';
import { QualityStandardsPage } from './checkPoints/QualityStandardsPage';
import { QualityListRow } from './QualityListRow';
import { QualityMainPage } from './QualityMainPage';
import { QualityModulePage } from './QualityModulePage';
import { QualitySearchPage } from './QualitySearchPage';
import { QualitySinglePage } from './QualitySinglePage';
import { qualityCreateFeature } from './qualityCreate';
import { qualityDetailFeature } from './qualityDetail';
import { qualityList } from './qualityList';

export const qualityPackage = {
  pages: {
    ...qualityCreateFeature.pages,
    ...qualityDetailFeature.pages,
    CheckPointListPage: () => CheckPointListPage,
    CheckPointPage: () => CheckPointPage,
    // The history page is built from the quality list's own description when this entry is called.
    ModelElementHistoryList: () => elementBillsPage(qualityList),
    QualityMainPage: () => QualityMainPage,
    QualityModulePage: () => QualityModulePage,
    QualitySearchPage: () => QualitySearchPage,
    QualitySinglePage: () => QualitySinglePage,
    QualityStandardsPage: () => QualityStandardsPage,
  },
  reducers: {
    ...qualityCreateFeature.reducers,
    ...qualityDetailFeature.reducers,
    [qualityList.slice]: billListReducer(qualityList) as Reducer,
    checkPointList: checkPointListReducer as Reducer,
  },
  views: { QualityListRow: () => QualityListRow },
};
