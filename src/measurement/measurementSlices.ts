import type { Reducer } from 'redux';
import type { MeasurementItem, MeasurementItemNode } from '@/api/measurement';
import type { Id, InspectionDetail } from '@/core/billTypes';
import type { MeasurementInfo, MeasurementItemRecord } from '@/core/measurementTypes';
import type { Building, DictItem, Floor } from '@/core/types';
import { KLVRedux } from '@/framework/KLVRedux';
import type { RelevantBlueprint, RelevantModel } from '@/services/bimPages';

export interface Named {
  id: Id;
  name: string;
}

/** A floor of the project, with its counterpart in the model of its building where there is one. */
export type ChosenFloor = Pick<Floor, 'id' | 'name'> & { modelFloorId?: Id };

export interface Area {
  selectedBuilding?: Named;
  selectedFloor?: ChosenFloor;
}

/** A new bill while it is set up: where something is measured, what and by whom. */
export interface BasicInfo {
  /** What all tries to make this bill have in common. */
  repeatKey?: string;
  selectedPartial?: Named;
  areaInfo: Area;
  relevantModel: RelevantModel;
  relevantBlueprint: RelevantBlueprint;
  selectedElementType?: { elementTypeId: string; name: string };
  selectedItems: Pick<MeasurementItem, 'id' | 'name'>[];
  /** As whom the user himself measures: always a part of the bill. */
  userParticipant: DictItem[];
  selectedParticipants: DictItem[];

  participants: DictItem[];
  buildings: Building[];
  itemNodes: MeasurementItemNode[];
}

/** What ends a review. */
export interface ReviewState {
  /** The whole bill, for its user to look at. */
  detail: InspectionDetail;
  description: string;
  /** What follows when an item fails again. */
  rectification: { needRectification?: boolean; date?: number | '' | null };
  repeatKey: string;
  /** The server has been asked to keep the review, with or without an answer. */
  isBegun: boolean;
}

/** A bill whose items are being measured, or the review of one. */
export interface Work {
  /** With which the bill was opened; one that was made on this device may have another since. */
  id: Id;
  projectId: Id;
  /** The membership of the user who does it. */
  author: string;
  info: MeasurementInfo;
  /** One for each item, in the order of the bill. */
  records: MeasurementItemRecord[];
  editIndex: number;
  /** The state of the server's record that the pages show. Nobody knows it of what waits on this device. */
  basedOn?: number;
  /** Another number each time it is loaded. */
  load: number;
  review?: ReviewState;
}

interface RecordState {
  works: Record<string, Work | undefined>;
  /** The key of the one that was opened last. */
  opened: string;
}

export interface MeasurementState {
  measurementBasicInfo: { basicInfo: BasicInfo };
  measurementRecord: RecordState;
}

/** By this key the pages of a bill, or of its review, name what they work on: messages open other bills above them. */
export const workKey = (id: Id, isReview = false): string => (isReview ? `review ${id}` : String(id));

export const findWork = ({ measurementRecord }: MeasurementState, key: string): Work | undefined =>
  measurementRecord.works[key];

const NOTHING: BasicInfo = {
  areaInfo: {},
  relevantModel: {},
  relevantBlueprint: {},
  selectedItems: [],
  userParticipant: [],
  selectedParticipants: [],
  participants: [],
  buildings: [],
  itemNodes: [],
};

const PATCH_BASICINFO = 'ACTION_MEASUREMENT_PATCH_BASICINFO';
const OPEN_WORK = 'ACTION_MEASUREMENT_SET_RECORDS';
const PATCH_WORK = 'ACTION_MEASUREMENT_PATCH_RECORDS';

export const patchBasicInfo = (basicInfo: Partial<BasicInfo>) => ({ type: PATCH_BASICINFO, basicInfo });
export const openWork = (key: string, work: Omit<Work, 'editIndex' | 'load'>) => ({
  type: OPEN_WORK,
  key,
  work,
});
export const patchWork = (key: string, work: Partial<Work>) => ({ type: PATCH_WORK, key, work });
export const editRecord = (key: string, editIndex: number) => patchWork(key, { editIndex });

// biome-ignore lint/suspicious/noExplicitAny: the actions above say what each carries.
type AnyAction = any;

const measurementBasicInfo = (
  state: MeasurementState['measurementBasicInfo'] = { basicInfo: NOTHING },
  action: AnyAction,
) => (action.type === PATCH_BASICINFO ? { basicInfo: { ...state.basicInfo, ...action.basicInfo } } : state);

const measurementRecord = (
  state: RecordState = { works: {}, opened: '' },
  { type, key, work }: AnyAction,
): RecordState => {
  const known = state.works[key];
  if (type === OPEN_WORK) {
    const opened = { editIndex: 0, ...known, load: (known?.load ?? 0) + 1, ...work };
    return { works: { ...state.works, [key]: opened }, opened: key };
  }
  if (type !== PATCH_WORK || !known) return state;
  return { ...state, works: { ...state.works, [key]: { ...known, ...work } } };
};

const MODULE = 'MEASUREMENT_CREATE';

/** What several pages share while a bill is set up, measured or reviewed. */
export const measurementReducers: Record<string, Reducer> = {
  ...KLVRedux.composeResetReducer({ measurementBasicInfo: measurementBasicInfo as Reducer }, MODULE),
  measurementRecord: measurementRecord as Reducer,
};

/** Whoever sets up a new bill begins with nothing. */
export const resetMeasurementCreateAction = () => KLVRedux.moduleResetAction(MODULE);
