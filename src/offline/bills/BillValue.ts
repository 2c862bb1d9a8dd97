import type {
  BillBody,
  BillListRow,
  Id,
  InspectionDetail,
  InspectionInfo,
  ProgressInfo,
  RectificationBody,
  ReviewBody,
} from '@/core/billTypes';
import type { Row } from '@/framework/LocalDatabase';
import type { RowKind } from './RowKind';

/** What the server has to be told of a bill's last change; which call it takes follows from the bill's state. */
export interface SubmitInfo {
  projectId: Id;
  inspectionType?: string;
  /** The body of the call. */
  props?: BillBody | RectificationBody | ReviewBody;
  /** A draft of the server as it was when it was first changed here, or as it was last sent from here. */
  begin?: BillBody | null;
  /** The bill or the step that the call names. */
  fileId?: Id;
  inspectionId?: Id;
}

/** A step that the server keeps as not yet submitted. */
export interface StagedStep {
  data: (Partial<ProgressInfo> & { projectId?: Id }) | null;
}

/** A bill in its row of the device's tables. */
export interface BillValue {
  item: BillListRow;
  detail: { data: InspectionDetail; qcState?: string };
  repairInfo?: StagedStep | null;
  reviewInfo?: StagedStep | null;
  /** Null when there is nothing to send. */
  submitInfo: SubmitInfo | null;
}

export const toListRow = (info: InspectionInfo): BillListRow => ({
  id: info.id as Id,
  code: info.code,
  qcState: info.qcState,
  projectId: info.projectId,
  inspectionDate: info.inspectionDate,
  lastRectificationDate: info.lastRectificationDate,
  description: info.description,
  inspectionType: info.inspectionType,
  creatorId: info.creatorId,
  responsibleUserId: info.responsibleUserId,
  updateTime: info.updateTime,
  files: info.files,
  needRectification: info.needRectification,
  isCc: info.isCc,
  isRectificationAssignment: info.isRectificationAssignment,
});

/** The row of a bill. Lists are filtered and ordered by its columns, so each of them comes from here. */
export const toBillRow = (kind: RowKind, value: BillValue): Row => {
  const { item, detail } = value;
  const info = detail.data.inspectionInfo;
  return {
    key: String(item.id),
    value: JSON.stringify(value),
    qcState: item.qcState,
    inspectionType: item.inspectionType ?? kind.type,
    qualityCheckpointId: info ? kind.getCheckpointId(info) : '',
    creatorId: info?.creatorId ?? item.creatorId,
    isCc: !!item.isCc,
    isRectificationAssignment: !!item.isRectificationAssignment,
    updateTime: item.updateTime,
    submitState: value.submitInfo ? 'true' : '',
    errorMsg: '',
  };
};
