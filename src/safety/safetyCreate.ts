/*
 * Describes to the shared create flow how a safety bill differs from other kinds: its titles,
 * services, rights, choice lists and first-step rows. The rules for fields come from
 * safetyCreateData, and createPages and createReducers turn the description into pages and state.
 * The result is exported as a feature that the package index merges in.
 */
import type { CreateKind } from '@/bills/create/CreateKind';
import { createPages } from '@/bills/create/createPages';
import { createReducers } from '@/bills/create/createState';
import { BUILDINGS, dataOf, SEGMENTS } from '@/bills/create/fetchCreateInfo';
import { BimFileEntry } from '@/services/BimFileEntry';
import { isSafetyDelete } from '@/services/rights';
import {
  getSafetyInspectionCompanies,
  getSafetyLocation,
  getSafetyType,
  safetyBills,
} from '@/services/safetyService';
import { SafetyFirstStepRows } from './SafetyFirstStepRows';
import {
  assembleCreateData,
  assembleIncomingData,
  COMPARED_FIELDS,
  getSupportInspectionTypes,
  REQUIRED_FIELDS,
  type SafetySelection,
  selectHazards,
  toBody,
} from './safetyCreateData';

/**
 * One choice list: the message for a failed load, and a loader that resolves to an object.
 */
const LOCATIONS = {
  failure: '获取地点列表失败',
  // The key locations names the part of the data that this list fills.
  load: async () => ({ locations: dataOf(await getSafetyLocation()) }),
};

const HAZARD_TYPES = {
  failure: '获取隐患类型失败',
  load: async () => ({ lurkingPerilTypes: dataOf(await getSafetyType()) }),
};

/**
 * The type parameter binds the hooks together: what selectOwn adds to the selection is what
 * assembleCreateData later reads.
 */
export const safetyCreate: CreateKind<SafetySelection> = {
  name: 'safety',
  title: '新建安全巡检单',
  submitPage: 'SafetySubmitPage',
  chooseUserPage: 'SafetyChooseUserPage',
  bills: safetyBills,
  getSupportInspectionTypes,
  isDeletable: isSafetyDelete,
  getInspectionCompanies: getSafetyInspectionCompanies,
  chooseBlueprint: BimFileEntry.chooseBlueprintFromSecurityNew,
  chooseElement: BimFileEntry.chooseModelFromSecurityNew,
  lists: [BUILDINGS, LOCATIONS, HAZARD_TYPES, SEGMENTS],
  assembleIncomingData,
  selectOwn: selectHazards,
  assembleCreateData,
  requiredFields: REQUIRED_FIELDS,
  comparedFields: COMPARED_FIELDS,
  FirstStepRows: SafetyFirstStepRows,
  toBody,
};

/**
 * Called once at module level, so the component identities stay stable; creating them during a
 * render would make React remount the pages.
 */
const { CreatePage, SubmitPage, ChooseUserPage } = createPages(safetyCreate);

export const safetyCreateFeature = {
  pages: {
    SafetyCreatePage: () => CreatePage,
    SafetySubmitPage: () => SubmitPage,
    SafetyChooseUserPage: () => ChooseUserPage,
  },
  reducers: createReducers(safetyCreate),
};
