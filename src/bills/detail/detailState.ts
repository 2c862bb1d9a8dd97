/*
 * Loads the bill for a detail page and keeps it in a slice of its own for each kind. `fetchData`
 * dispatches INIT, waits for `read`, and then dispatches DONE or ERROR, unless a newer load has
 * begun meanwhile. `read` turns a missing bill or a thrown error into a failure for the page to
 * show.
 */
import type { Dispatch, Reducer } from 'redux';
import type { Id, InspectionDetail } from '@/core/billTypes';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { Latest } from '@/core/Latest';
import { storage } from '@/core/storage';
import { PAGE_FAILED } from '@/core/updateData';
import { type LoadFailure, NOT_CACHED } from '@/forms/describeLoadFailure';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { forgetPastInput } from '../forgetPastInput';
import type { FollowedKind } from './DetailKind';

/** The bill of the page that asked last; a page below it finds another bill here, and asks again. */
export interface DetailState {
  id: Id | null;
  data: InspectionDetail | null;
  isLoading: boolean;
  error: LoadFailure | null;
}

type Kind = Pick<FollowedKind, 'list'>;
type Change = Partial<DetailState>;

/**
 * The list's name keeps the kinds apart in the one store: 'quality' gives `QUALITY_INFO_INIT`,
 * which the reducers of other kinds ignore.
 */
const typeOf = ({ list }: Kind, action: 'INIT' | 'DONE' | 'ERROR') =>
  `${list.name.toUpperCase()}_INFO_${action}`;

const initialState: DetailState = { id: null, data: null, isLoading: true, error: null };

export const detailReducer =
  (kind: Kind): Reducer<DetailState> =>
  (state = initialState, action) => {
    const { id = null, data = null, error = null } = action as unknown as Change;
    switch (action.type) {
      case typeOf(kind, 'INIT'):
        // Starts from the initial state, so the previous bill and error vanish while the next one
        // loads. The `id` set here outlasts DONE and ERROR, which leave it alone.
        return { ...initialState, id };
      case typeOf(kind, 'DONE'):
        return { ...state, data, isLoading: false, error: null };
      case typeOf(kind, 'ERROR'):
        return { ...state, error, isLoading: false };
      case PAGE_FAILED:
        return initialState;
      default:
        return state;
    }
  };

const read = async (kind: FollowedKind, id: Id, inspectionType?: string): Promise<Change> => {
  try {
    const { bills, source } = kind.list;
    const data = await bills.getDetail(storage.loadProject(), id, inspectionType);
    if (data?.inspectionInfo) {
      forgetPastInput(kind.list, data.inspectionInfo, data.progressInfos ?? []);
      // The store takes and returns a list, so the single bill is wrapped and unwrapped, and the
      // result replaces the loaded info.
      const [inspectionInfo] = await source.openStore().withOutcomes([data.inspectionInfo]);
      return { data: { ...data, inspectionInfo } };
    }
    // No bill came back, yet nothing was thrown. Offline this means that it is not cached; online
    // the kind describes the failure from an empty error.
    return { error: OfflineStateUtil.isOnLine() ? await kind.describeLoadFailure({}) : NOT_CACHED };
  } catch (error) {
    ConsoleUtil.reportFault(error);
    return { error: await kind.describeLoadFailure(error) };
  }
};

/**
 * One instance serves all kinds, so a load of one kind also outdates a running load of another.
 */
const latest = new Latest();

/** Of overlapping loads only the newest is answered. */
export const fetchData =
  (kind: FollowedKind, id: Id, inspectionType?: string) =>
  async (dispatch: Dispatch): Promise<void> => {
    const isWanted = latest.begin();
    dispatch({ type: typeOf(kind, 'INIT'), id });
    const change = await read(kind, id, inspectionType);
    // An outdated result is dropped without a dispatch, so it cannot overwrite the bill that was
    // asked for later.
    if (!isWanted()) return;
    dispatch({ type: typeOf(kind, change.data ? 'DONE' : 'ERROR'), ...change });
  };
