/*
 * Loads the inspection and construction companies and patches them into the draft together with
 * the page state. fetchCreateInfo calls it ahead of time, and the submit page calls it on mounting
 * and for a retry. Whichever comes first does the work: a later call finds the load under way or
 * the lists in place.
 */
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
import { withOwnUnit } from './places';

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

const withOwnUnits = ({ inspectionCompanies, constructionCompanies }: Draft, bill: Draft): Draft => ({
  inspectionCompanies: withOwnUnit(inspectionCompanies, bill.inspectionCompanyId, bill.inspectionCompanyName),
  constructionCompanies: withOwnUnit(
    constructionCompanies,
    bill.constructionCompanyId,
    bill.constructionCompanyName,
  ),
});

/**
 * The loading object of the load begun last. It needs no clearing, since a finished, failed or
 * reset page holds another object.
 */
let underWay: PageState | null = null;

/** Loads the units for the second step, once in a creation. Ahead of it nobody is told of a failure. */
export const fetchSubmitInfo =
  (kind: CreateKind, isAhead = false) =>
  async (dispatch: Dispatch, getState: () => RootState): Promise<void> => {
    const { inspectionInfo, UIState } = getCreateInfo(kind, getState());
    // The page then waits for the load that was begun ahead, whose failure it shows through its
    // state.
    if (UIState.submitPage === underWay) return;
    // An empty list counts as not loaded and is fetched again.
    if (inspectionInfo.inspectionCompanies?.length) {
      dispatch(patchUIState(kind, { submitPage: LOADED }));
      return;
    }
    const submitPage: PageState = { loading: true, error: false };
    underWay = submitPage;
    dispatch(patchUIState(kind, { submitPage }));
    const { data, failure } = await loadAll(unitLists(kind), storage.loadProject());
    // Read anew, as the user may have changed the draft during the wait.
    const current = getCreateInfo(kind, getState());
    if (current.UIState.submitPage !== submitPage) return;
    if (!data) {
      if (!isAhead) AppMessageDispatcher.dispatch(failure, kind.name);
      dispatch(patchUIState(kind, { submitPage: failed(failure) }));
      return;
    }
    dispatch(patchCreateInfo(kind, withOwnUnits(data, current.inspectionInfo), { submitPage: LOADED }));
  };
