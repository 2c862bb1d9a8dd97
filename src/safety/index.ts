/*
 * Gathers the pages and reducers of the safety bills into one package for the app to register. The
 * create and detail features bring their own entries; the module, list, search and hazard pages
 * are added here, with the reducer of the bill list.
 */
import type { Reducer } from 'redux';
import { elementBillsPage } from '@/bills/list/elementBillsPage';
import { billListReducer } from '@/bills/list/listState';
import { SafetyPointListPage } from './hazards/SafetyPointListPage';
import { SafetyStandardsPage } from './hazards/SafetyStandardsPage';
import { SafetyMainPage } from './SafetyMainPage';
import { SafetyModulePage } from './SafetyModulePage';
import { SafetySearchPage } from './SafetySearchPage';
import { safetyCreateFeature } from './safetyCreate';
import { safetyDetailFeature } from './safetyDetail';
import { safetyList } from './safetyList';

/**
 * Page keys are the names used for navigation, such as SafetyStandardsPage, so renaming one means
 * changing its pushNext calls too. Each value is a function that returns the component.
 */
export const safetyPackage = {
  pages: {
    ...safetyCreateFeature.pages,
    ...safetyDetailFeature.pages,
    SafetyMainPage: () => SafetyMainPage,
    SafetyModelElementHistoryList: () => elementBillsPage(safetyList),
    SafetyModulePage: () => SafetyModulePage,
    SafetyPointListPage: () => SafetyPointListPage,
    SafetySearchPage: () => SafetySearchPage,
    SafetyStandardsPage: () => SafetyStandardsPage,
  },
  reducers: {
    ...safetyCreateFeature.reducers,
    ...safetyDetailFeature.reducers,
    [safetyList.slice]: billListReducer(safetyList) as Reducer,
  },
};
