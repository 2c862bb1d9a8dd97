import type { Dispatch } from 'redux';
import { storage } from '@/core/storage';
import { AppMessageDispatcher } from '@/framework/AppMessageDispatcher';
import { getSupporters } from '@/services/qualityService';
import type { CreateKind, FormList } from './CreateKind';
import {
  failed,
  getCreateInfo,
  LOADED,
  type PageState,
  patchCreateInfo,
  patchUIState,
  type RootState,
} from './createState';
import type { Draft } from './Draft';
import { loadAll } from './loadAll';

const unitLists = (kind: CreateKind): FormList[] => [
  {
    failure: '获取检查单位失败',
    load: async projectId => ({ inspectionCompanies: await kind.getInspectionCompanies(projectId) }),
  },
  {
    failure: '获取施工单位失败',
    load: async projectId => ({ constructionCompanies: await getSupporters(projectId) }),
  },
];

/** A new bill begins with the first units: mostly there is only one of each. */
const presetUnits = ({ inspectionCompanies = [], constructionCompanies = [] }: Draft): Draft => ({
  inspectionCompanyId: inspectionCompanies[0]?.id ?? null,
  inspectionCompanyName: inspectionCompanies[0]?.name ?? null,
  constructionCompanyId: constructionCompanies[0]?.id ?? null,
  constructionCompanyName: constructionCompanies[0]?.name ?? null,
  notifyAllConstructionDept: true,
});

let underWay: PageState | null = null;

/** Loads the units for the second step, once in a creation. Ahead of it nobody is told of a failure. */
export const fetchSubmitInfo =
  (kind: CreateKind, isAhead = false) =>
  async (dispatch: Dispatch, getState: () => RootState): Promise<void> => {
    const { inspectionInfo, UIState } = getCreateInfo(kind, getState());
    if (UIState.submitPage === underWay) return;
    if (inspectionInfo.inspectionCompanies?.length) {
      dispatch(patchUIState(kind, { submitPage: LOADED }));
      return;
    }
    const submitPage: PageState = { loading: true, error: false };
    underWay = submitPage;
    dispatch(patchUIState(kind, { submitPage }));
    const { data, failure } = await loadAll(unitLists(kind), storage.loadProject());
    const current = getCreateInfo(kind, getState());
    if (current.UIState.submitPage !== submitPage) return;
    if (!data) {
      if (!isAhead) AppMessageDispatcher.dispatch(failure, kind.name);
      dispatch(patchUIState(kind, { submitPage: failed(failure) }));
      return;
    }
    const preset = current.inspectionInfo.constructionCompanyId ? {} : presetUnits(data);
    dispatch(patchCreateInfo(kind, { ...data, ...preset }, { submitPage: LOADED }));
  };
