/*
 * Keeps the design phases and their versions in the store, as the choices of the board's filter.
 * The two loaders ask the server and dispatch what came; a failed request changes nothing, so a
 * later call can try again. The board resets this part of the store when it closes.
 */
import type { Dispatch, Reducer } from 'redux';
import { getVersionListByDesignPhaseCode } from '@/api/boards';
import { loadDesignPhaseDict as askDesignPhases } from '@/api/dictionaries';
import { KLVRedux } from '@/framework/KLVRedux';

export const STATISTICS_MODELS = { DESIGN: 'DESIGN' } as const;

type DesignPhase = Awaited<ReturnType<typeof askDesignPhases>>['data'][number];

export interface DesignVersion {
  versionSource: string;
  name: string;
  kind?: string;
}

export interface DesignStatisticsState {
  designPhaseCodes: DesignPhase[];
  /** By the code of their phase. */
  statisticsVersions: Record<string, DesignVersion[]>;
}

const DESIGN_PHASE = 'ACTION_DISPATCH_STATISTICS_DESIGN_PHASE';
const VERSIONS = 'ACTION_DISPATCH_STATISTICS_VERSIONS';

const dispatchDesignPhaseCodes = KLVRedux.makeActionCreator(DESIGN_PHASE, 'designPhaseCodes');
const dispatchStatisticsVersions = KLVRedux.makeActionCreator(VERSIONS, 'statisticsVersions');

const initialState: DesignStatisticsState = { designPhaseCodes: [], statisticsVersions: {} };

/**
 * Merges every field of the action except its type, so the actions have to name their fields as
 * the state does.
 */
const reducer: Reducer<DesignStatisticsState> = (state = initialState, { type, ...fields }) =>
  type === DESIGN_PHASE || type === VERSIONS ? { ...state, ...fields } : state;

export const designReducers = KLVRedux.composeResetReducer(
  { statisticsDesign: reducer as Reducer },
  STATISTICS_MODELS.DESIGN,
);

export interface DesignRoot {
  statisticsDesign: DesignStatisticsState;
}

/** Without an answer the filter offers all phases only. */
export const loadDesignPhaseDict =
  () =>
  async (dispatch: Dispatch): Promise<void> => {
    const answer = await askDesignPhases().catch(() => null);
    if (answer?.data) dispatch(dispatchDesignPhaseCodes(answer.data));
  };

/** Once for each phase. */
export const loadVersions =
  (designPhaseCode: string) =>
  async (dispatch: Dispatch, getState: () => DesignRoot): Promise<void> => {
    // A function, because the store is read twice. If versions of phase B arrive while A is
    // loading, the second read keeps them when A is added.
    const known = () => getState().statisticsDesign.statisticsVersions;
    // An empty list counts as loaded and isn't asked for again; after a failure the phase has no
    // entry and is.
    if (!designPhaseCode || known()[designPhaseCode]) return;
    const answer = await getVersionListByDesignPhaseCode([designPhaseCode]).catch(() => null);
    if (answer?.data) dispatch(dispatchStatisticsVersions({ ...known(), [designPhaseCode]: answer.data }));
  };
