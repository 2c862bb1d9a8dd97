/*
 * Holds search results and runs the requests that fill them. `search` asks for bills and equipment
 * side by side, each once the rights in its module are settled, and dispatches each answer as it
 * comes; the reducer merges the fields into the state. A counter shared by all calls keeps the
 * answers of an overtaken search out. `searchBimFile` fills a list of its own, which `search`
 * leaves alone.
 */
import type { Dispatch, Reducer } from 'redux';
import type { EquipmentRecord } from '@/api/equipment';
import type { BillListRow, Id } from '@/core/billTypes';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { searchEquipmentData } from '@/services/equipmentService';
import { searchModuleBlueprint } from '@/services/models/modelService';
import { searchQualityData } from '@/services/qualityService';
import {
  getOwnAuthTargets,
  isEquipmentBrowser,
  isQualityBrowser,
  DOMVALE_MODULE_CODE as MODULES,
} from '@/services/rights';

/** How many of each kind the search of everything shows. */
const SHOWN = 3;

export interface SearchState {
  qualityList: BillListRow[];
  totalQuality: number;
  equipmentList: EquipmentRecord[];
  totalEquipment: number;
  isSearching: boolean;
  /** Why a part of the last search is missing. */
  error: RequestError | null;
  /** Found models or drawings. */
  bimFiles: { name: string }[];
}

/**
 * Leaves out `bimFiles`, so a new search of everything doesn't clear the files found before.
 */
const nothingFound = { qualityList: [], totalQuality: 0, equipmentList: [], totalEquipment: 0 };
const initialState: SearchState = { ...nothingFound, isSearching: false, error: null, bimFiles: [] };

type Action = Partial<SearchState> & { type: string };

export const searchReducer: Reducer<SearchState> = (state = initialState, action) => {
  // All fields besides `type` go into the state as they are, so an action must name them exactly
  // as `SearchState` does.
  const { type, ...fields } = action as Action;
  switch (type) {
    case 'SEARCH_QUALITY_START':
    case 'SEARCH_QUALITY_DONE':
    case 'SEARCH_EQUIPMENT_DONE':
    case 'SEARCH_END':
    case 'SEARCH_BIMFILE_DONE':
      return { ...state, ...fields };
    case 'SEARCH_BIMFILE_RESET':
      return { ...state, bimFiles: [] };
    default:
      return state;
  }
};

/** What can't be said of the rights in a module must not look as if there were nothing. */
const searchIn = async (module: { code: string }, mayBrowse: () => boolean, find: () => Promise<void>) => {
  // The rights are requested only if the first check says no, and checked again as the answer may
  // have changed. If it is still no, the module is skipped without an error; a failed request
  // rejects and ends up in the `error` of the search.
  if (!mayBrowse()) await getOwnAuthTargets(module.code);
  if (mayBrowse()) await find();
};

let lastSearch = 0;

/** Looks for bills and equipment at once. Repeated after a change, it leaves the rows there until the answers come. */
export const search =
  (keywords: string, isRepeated = false) =>
  async (dispatch: Dispatch): Promise<void> => {
    lastSearch += 1;
    // If a second search starts while the first still waits, `current` is 1 there but `lastSearch`
    // is 2, and whatever the first one puts is dropped. Its end is dropped as well, so
    // `isSearching` stays true until the second is done.
    const current = lastSearch;
    const put = (type: string, fields: Partial<SearchState>) => {
      if (current === lastSearch) dispatch({ type, ...fields });
    };
    const project = storage.loadProject();
    // For a repeated search `false` is spread, which adds no fields, so the old rows and totals
    // stay.
    put('SEARCH_QUALITY_START', { ...(!isRepeated && nothingFound), isSearching: true, error: null });
    // Waits for both parts and doesn't reject: if the equipment fails, the bills that were found
    // still stand.
    const parts = await Promise.allSettled([
      searchIn(MODULES.Domvale_Integration_Quality_Manage_For_Mobile, isQualityBrowser, () =>
        searchQualityData(project, keywords, 0, SHOWN).then(({ data }) =>
          put('SEARCH_QUALITY_DONE', { qualityList: data.content, totalQuality: data.totalElements }),
        ),
      ),
      searchIn(MODULES.Domvale_Integration_Quality_Facility_For_Mobile, isEquipmentBrowser, () =>
        searchEquipmentData(project, keywords, 0, SHOWN).then(({ data }) =>
          put('SEARCH_EQUIPMENT_DONE', { equipmentList: data.content, totalEquipment: data.totalElements }),
        ),
      ),
    ]);
    // If both parts fail, the reason of the first, the bills, is the one that is kept.
    const failed = parts.find(part => part.status === 'rejected');
    if (failed) ConsoleUtil.reportFault(failed.reason);
    put('SEARCH_END', { isSearching: false, error: failed?.reason ?? null });
  };

/** The server marks what it found in the names. */
const withoutMarks = (name: string) => name.replace(/<span class='highlight-search'>|<\/span>/g, '');

/** Answers why the search has failed, or nothing. */
export const searchBimFile =
  (versionId: Id, keywords: string, suffix: string, isModel: boolean) =>
  async (dispatch: Dispatch): Promise<RequestError | null> => {
    Toast.loading('加载中...');
    try {
      const answer = await searchModuleBlueprint(storage.loadProject(), versionId, keywords, suffix, isModel);
      // An answer without data gives an empty list. The marks are cut out, but the text between
      // them stays, so the name reads on without a gap.
      const bimFiles = (answer.data ?? []).map(file => ({ ...file, name: withoutMarks(file.name) }));
      dispatch({ type: 'SEARCH_BIMFILE_DONE', bimFiles });
      return null;
    } catch (error) {
      ConsoleUtil.reportFault(error);
      // The failure is returned, not thrown, and nothing is dispatched, so the files found earlier
      // stay in the list.
      return error as RequestError;
    } finally {
      // Runs after both returns, so the loading toast goes away on failure, too.
      Toast.hide();
    }
  };

/**
 * Clears the found files alone; without it they would stay until the next file search succeeds.
 */
export const searchBimFileReset = () => ({ type: 'SEARCH_BIMFILE_RESET' });
