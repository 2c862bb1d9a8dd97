/*
 * Gathers what the app needs to show measurements: the pages by name and the reducers by slice.
 * The two detail pages and their reducer come ready-made from `measurementDetailFeature`, the
 * other pages from the folders beside this module. The list reducer is made here by giving
 * `measurementList` to the generic `billListReducer`, and `measurementReducers` adds the state
 * that the pages share while a bill is set up, measured or reviewed.
 */
import type { Reducer } from 'redux';
import { billListReducer } from '@/bills/list/listState';
import { MeasurementItemDetailPage } from './detail/MeasurementItemDetailPage';
import { MeasurementEditPage } from './edit/MeasurementEditPage';
import { MeasurementResultPage } from './edit/MeasurementResultPage';
import { MeasurementModulePage } from './MeasurementModulePage';
import { MeasurementSearchPage } from './MeasurementSearchPage';
import { measurementDetailFeature } from './measurementDetail';
import { measurementList } from './measurementList';
import { measurementReducers } from './measurementSlices';
import { MeasurementRecordAddPage } from './record/MeasurementRecordAddPage';
import { MeasurementRecordListPage } from './record/MeasurementRecordListPage';
import { MeasurementReviewCreatePage } from './review/MeasurementReviewCreatePage';
import { MeasurementReviewResultPage } from './review/MeasurementReviewResultPage';
import { MeasurementBasicInfoPage } from './setup/MeasurementBasicInfoPage';
import { MeasurementElementTypePage } from './setup/MeasurementElementTypePage';
import { MeasurementItemListPage } from './setup/MeasurementItemListPage';
import { MeasurementPartialPage } from './setup/MeasurementPartialPage';
import { MeasurementParticipantPage } from './setup/MeasurementParticipantPage';

/**
 * A page's key is the name by which it is opened, as `openResult` does with
 * 'MeasurementResultPage', so renaming a key means changing those strings too. The values are
 * functions that return the component, not the component itself. The detail pages are spread
 * first, so a key repeated below would replace theirs.
 */
export const measurementPackage = {
  pages: {
    ...measurementDetailFeature.pages,
    MeasurementBasicInfoPage: () => MeasurementBasicInfoPage,
    MeasurementEditPage: () => MeasurementEditPage,
    MeasurementElementTypePage: () => MeasurementElementTypePage,
    MeasurementItemDetailPage: () => MeasurementItemDetailPage,
    MeasurementItemListPage: () => MeasurementItemListPage,
    MeasurementModulePage: () => MeasurementModulePage,
    MeasurementPartialPage: () => MeasurementPartialPage,
    MeasurementParticipantPage: () => MeasurementParticipantPage,
    MeasurementRecordAddPage: () => MeasurementRecordAddPage,
    MeasurementRecordListPage: () => MeasurementRecordListPage,
    MeasurementResultPage: () => MeasurementResultPage,
    MeasurementReviewCreatePage: () => MeasurementReviewCreatePage,
    MeasurementReviewResultPage: () => MeasurementReviewResultPage,
    // `measurementList` names this key as its `searchPage`.
    MeasurementSearchPage: () => MeasurementSearchPage,
  },
  reducers: {
    ...measurementDetailFeature.reducers,
    ...measurementReducers,
    [measurementList.slice]: billListReducer(measurementList) as Reducer,
  },
};
