/*
 * Joins the shared create flow of bills with the parts peculiar to quality bills. One object
 * collects the titles, services, rights, row components and draft functions. createPages and
 * createReducers both receive that same object, so pages and state follow one set of rules.
 */
import type { CreateKind } from '@/bills/create/CreateKind';
import { createPages } from '@/bills/create/createPages';
import { createReducers } from '@/bills/create/createState';
import { BUILDINGS, SEGMENTS } from '@/bills/create/fetchCreateInfo';
import { BimFileEntry } from '@/services/BimFileEntry';
import { getInspectionCompanies, qualityBills } from '@/services/qualityService';
import { isQualityDelete } from '@/services/rights';
import { FlawLevelRow } from './FlawLevelRow';
import { QualityFirstStepRows, type QualitySelection } from './QualityFirstStepRows';
import {
  assembleCreateData,
  assembleIncomingData,
  COMPARED_FIELDS,
  getSupportInspectionTypes,
  REQUIRED_FIELDS,
  selectCheckPoint,
  toBody,
} from './qualityCreateData';

export const qualityCreate: CreateKind<QualitySelection> = {
  name: 'quality',
  title: '新建质检单',
  submitPage: 'QualitySubmitPage',
  chooseUserPage: 'QualityChooseUserPage',
  bills: qualityBills,
  getSupportInspectionTypes,
  isDeletable: isQualityDelete,
  getInspectionCompanies,
  chooseBlueprint: BimFileEntry.chooseBlueprintFromQualityNew,
  chooseElement: BimFileEntry.chooseModelFromQualityNew,
  lists: [BUILDINGS, SEGMENTS],
  assembleIncomingData,
  selectOwn: selectCheckPoint,
  assembleCreateData,
  requiredFields: REQUIRED_FIELDS,
  comparedFields: COMPARED_FIELDS,
  FirstStepRows: QualityFirstStepRows,
  DegreeRow: FlawLevelRow,
  toBody,
};

const { CreatePage, SubmitPage, ChooseUserPage } = createPages(qualityCreate);

export const qualityCreateFeature = {
  pages: {
    // Each page sits behind a function, so a caller has to call the entry to get the component.
    NewPage: () => CreatePage,
    // This key and the next repeat the submitPage and chooseUserPage texts of qualityCreate, so
    // rename them together.
    QualitySubmitPage: () => SubmitPage,
    QualityChooseUserPage: () => ChooseUserPage,
  },
  reducers: createReducers(qualityCreate),
};
