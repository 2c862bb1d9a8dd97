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
  /** The server has the bill, though its answer may have got lost on the way to the next page. */
  inspectionId?: Id;
  /** Of a create without an answer. */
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

interface BasicInfoState {
  basicInfo: BasicInfo;
  /** The bill whose items are being measured. */
  inspectionInfo: MeasurementInfo | null;
  /** By which its page asked for it; a bill that was made on this device may have another since. */
  openId: Id | null;
}

export interface RecordState {
  /** One for each item, in the order of the bill. */
  records: MeasurementItemRecord[];
  editIndex: number;
}

export interface ReviewState {
  /** The bill whose failed items are measured again. */
  inspectionDetail: InspectionDetail | null;
  openId: Id | null;
  description: string;
  /** What follows when an item fails again. */
  rectification: { needRectification?: boolean; date?: number | '' | null };
  repeatKey: string;
  /** The server has been asked to keep the review, with or without an answer. */
  isBegun: boolean;
}

export interface MeasurementState {
  measurementBasicInfo: BasicInfoState;
  measurementRecord: RecordState;
  measurementReview: ReviewState;
}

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
const SET_DETAIL = 'ACTION_MEASUREMENT_SET_DETAIL';
const SET_RECORDS = 'ACTION_MEASUREMENT_SET_RECORDS';
const EDIT_RECORD = 'ACTION_MEASUREMENT_EDIT_RECORD';
const SET_REVIEW_RESULT = 'ACTION_MEASUREMENT_SET_REVIEW_RESULT';

export const patchBasicInfo = (basicInfo: Partial<BasicInfo>) => ({ type: PATCH_BASICINFO, basicInfo });
export const dispatchMeasurementDetail = (inspectionInfo: MeasurementInfo, openId?: Id) => ({
  type: SET_DETAIL,
  inspectionInfo,
  openId,
});
export const dispatchMeasurementRecords = (records: MeasurementItemRecord[]) => ({
  type: SET_RECORDS,
  records,
});
export const editRecord = (editIndex: number) => ({ type: EDIT_RECORD, editIndex });
export const patchReview = (stateInfo: Partial<ReviewState>) => ({ type: SET_REVIEW_RESULT, stateInfo });

// biome-ignore lint/suspicious/noExplicitAny: the actions above say what each carries.
type AnyAction = any;

const measurementBasicInfo = (
  state: BasicInfoState = { basicInfo: NOTHING, inspectionInfo: null, openId: null },
  action: AnyAction,
): BasicInfoState => {
  if (action.type === PATCH_BASICINFO)
    return { ...state, basicInfo: { ...state.basicInfo, ...action.basicInfo } };
  const { inspectionInfo, openId = state.openId } = action;
  return action.type === SET_DETAIL ? { ...state, inspectionInfo, openId } : state;
};

const measurementRecord = (
  state: RecordState = { records: [], editIndex: 0 },
  action: AnyAction,
): RecordState => {
  if (action.type === SET_RECORDS) return { ...state, records: action.records };
  return action.type === EDIT_RECORD ? { ...state, editIndex: action.editIndex } : state;
};

const measurementReview = (
  state: ReviewState = {
    inspectionDetail: null,
    openId: null,
    description: '',
    rectification: {},
    repeatKey: '',
    isBegun: false,
  },
  action: AnyAction,
): ReviewState => (action.type === SET_REVIEW_RESULT ? { ...state, ...action.stateInfo } : state);

const MODULE = 'MEASUREMENT_CREATE';

/** What several pages share while a bill is set up, measured or reviewed. */
export const measurementReducers = KLVRedux.composeResetReducer(
  { measurementBasicInfo, measurementRecord, measurementReview } as Record<string, Reducer>,
  MODULE,
);

/** Whoever begins something new begins with nothing. */
export const resetMeasurementCreateAction = () => KLVRedux.moduleResetAction(MODULE);
