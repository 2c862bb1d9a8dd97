import type { Answer } from './http';
import { MEASURED_FIELDS } from './measurementTypes';
import { type OwnFields, PHOTO_FIELDS } from './ownFields';
import type { Id } from './types';

export type { Id };

/** The kinds of bills. */
export type BillName = 'quality' | 'safety' | 'measurement';

/** A photo of a bill: uploaded with an `objectId`, otherwise a file on this device. */
export interface BillFile {
  name?: string;
  objectId?: string;
  extension?: string;
  digest?: string;
  md5?: string | null;
  length?: number;
  uploadTime?: number;
  /** Where the file lies on this device, without a scheme. */
  path?: string;
  /** Its content, where files have no path. */
  file?: Blob;
  /** An address under which it can be shown. */
  url?: string;
  randomKey?: Id;
}

/** What a form sends to save or submit a bill; the fields beyond these belong to its kind. */
export interface BillBody {
  id?: Id;
  /** The bill's own id once more, also that of a bill that no server knows yet. */
  inspectId?: Id;
  code?: string;
  inspectionType?: string;
  description?: string;
  files?: BillFile[] | null;
  needRectification?: boolean;
  lastRectificationDate?: number | null;
  responsibleUserId?: Id;
  /** Only for this device: the stored bill with which the form began, or went on after it was saved. */
  begin?: BillBody;
  [field: string]: unknown;
}

/** Of the bodies of all kinds of bills; a measurement's parts lie side by side. */
export const BILL_FIELDS: OwnFields = [
  'inspectionType',
  'description',
  'segmentId',
  'buildingId',
  'floorId',
  'partialId',
  'elementTypeId',
  'elementId',
  'elementName',
  'drawingStrovaFileId',
  'drawingPositionX',
  'drawingPositionY',
  'qualityCheckpointId',
  'qualityCheckpointName',
  'addressCode',
  'lurkingPerilTypeCode',
  'flawLevel',
  'isOk',
  'needRectification',
  'lastRectificationDate',
  'constructionCompanyId',
  'responsibleUserId',
  'notifyAllConstructionDept',
  {
    files: PHOTO_FIELDS,
    items: MEASURED_FIELDS,
    lurkingPerilItems: ['id'],
    notificationUsers: ['userId'],
    deptTypes: ['code'],
  },
];

export interface InspectionInfo extends BillBody {
  qcState?: string;
  projectId?: Id;
  creatorId?: Id;
  creatorName?: string;
  inspectionUserTitle?: string;
  inspectionDate?: number;
  createTime?: number;
  updateTime?: number;
  commitTime?: number;
  committed?: boolean;
  assignmentUsers?: AssignedUser[] | null;
  /** For the asking user: the bill was copied to him, or its rectification handed to him. */
  isCc?: boolean;
  isRectificationAssignment?: boolean;
}

export type StepType = '整改' | '复查';

/** One rectification or review of a bill. */
export interface ProgressInfo {
  /** 0 while the step is only on this device. */
  id: Id;
  billType: StepType;
  code?: string;
  description?: string;
  files?: BillFile[] | null;
  handleDate?: number;
  commitTime?: number;
  handlerId?: Id;
  handlerName?: string;
  handlerTitle?: string;
  rectificationId?: Id;
  inspectionId?: Id;
  status?: string;
  lastRectificationDate?: number | string | null;
}

/** Steps run from the oldest to the newest. A practice bill has none. */
export interface InspectionDetail {
  inspectionInfo: InspectionInfo | null;
  progressInfos?: ProgressInfo[] | null;
}

/** A bill as lists show it. */
export type BillListRow = Pick<
  InspectionInfo,
  | 'code'
  | 'qcState'
  | 'projectId'
  | 'inspectionType'
  | 'inspectionDate'
  | 'lastRectificationDate'
  | 'description'
  | 'creatorId'
  | 'responsibleUserId'
  | 'updateTime'
  | 'files'
  | 'needRectification'
  | 'isCc'
  | 'isRectificationAssignment'
> & {
  id: Id;
  /** The server has not taken what was written of it here. */
  isRefused?: boolean;
  /** It has taken it, and this device doesn't know yet in which state the bill is by that. */
  isSent?: boolean;
};

/** Of a rectification or a review. */
export const STEP_FIELDS: OwnFields = [
  'description',
  'status',
  { files: PHOTO_FIELDS, items: MEASURED_FIELDS },
];

export interface RectificationBody {
  inspectionId: Id;
  /** The step that it answers, or the bill itself. */
  flawId?: Id;
  code?: string;
  description?: string;
  files?: BillFile[] | null;
}

export interface ReviewBody {
  inspectionId: Id;
  rectificationId?: Id;
  /** `STATUS_CLOSED` or `STATUS_NOT_ACCEPTED`. */
  status: string;
  lastRectificationDate?: number | string | null;
  code?: string;
  description?: string;
  files?: BillFile[] | null;
}

export interface AssignedUser {
  userIdTo: Id;
  userNameTo: string;
}

export interface AssignmentBody {
  inspectionId: Id;
  assignmentUsers: AssignedUser[];
}

/** Narrows a list of bills; what is missing or empty narrows nothing. */
export interface InventoryFilter {
  /** A check point of quality, or a hazard item of safety. */
  checkpointId?: Id;
  checkpointName?: string;
  /** The same two under the names that quality pages hand on. */
  qualityCheckpointId?: Id;
  qualityCheckpointName?: string;
  inspectionTypes?: string[];
  qcState?: string[];
  practiceQcStates?: string[];
  sources?: ('MINE' | 'CC' | 'OTHER')[];
  /** "yyyy-MM-dd"; the end is the day after the last one. */
  startDate?: string;
  endDate?: string;
  constructionCompanyId?: Id;
  flawLevels?: string[];
  lurkingPerilTypes?: string[];
  /** The statistics chart that opened the list. */
  statsType?: string | null;
}

export interface StateCount {
  qcState: string;
  count: number;
}

export interface WrittenBill {
  id: Id;
  code?: string;
  /** The state in which the server has it now. */
  updateTime?: number;
  /** An earlier try had arrived, and what the user has changed since came too late. */
  hasOldContent?: boolean;
}

type Written = Promise<Answer<WrittenBill>>;

/**
 * Every change of a bill, as the server and the device's own tables both take it. A create carries a
 * `repeatKey`: any text of its own that stays the same when the same create is tried again. Any other change
 * can have one too, for whoever tries again without knowing what became of the first try.
 */
export interface BillWrites {
  createSaveInspection(projectId: Id, inspectionType: string, bill: BillBody, repeatKey: string): Written;
  createSubmitInspection(projectId: Id, inspectionType: string, bill: BillBody, repeatKey: string): Written;
  editSaveInspection(
    projectId: Id,
    id: Id,
    inspectionType: string,
    bill: BillBody,
    repeatKey?: string,
  ): Written;
  editSubmitInspection(
    projectId: Id,
    id: Id,
    inspectionType: string,
    bill: BillBody,
    repeatKey?: string,
  ): Written;
  createDeleteInspection(projectId: Id, inspectionType: string, id: Id, repeatKey?: string): Promise<Answer>;
  createSubmitRepair(projectId: Id, rectification: RectificationBody, repeatKey: string): Written;
  editSubmitRepair(
    projectId: Id,
    repairId: Id,
    rectification: RectificationBody,
    repeatKey?: string,
  ): Written;
  deleteRepair(inspectionId: Id, projectId: Id, repairId: Id, repeatKey?: string): Promise<Answer>;
  createSubmitReview(projectId: Id, review: ReviewBody, repeatKey: string): Written;
  editSubmitReview(projectId: Id, reviewId: Id, review: ReviewBody, repeatKey?: string): Written;
  deleteReview(inspectionId: Id, projectId: Id, reviewId: Id, repeatKey?: string): Promise<Answer>;
}
