import type {
  BillBody,
  BillFile,
  BillListRow,
  Id,
  InspectionInfo,
  ProgressInfo,
  ReviewBody,
} from './billTypes';
import { type OwnFields, PHOTO_FIELDS } from './ownFields';

/** True qualified, false not, null without enough measured points. */
export type Judgement = boolean | null;

export interface MeasurementPoint {
  isOk: Judgement;
  measureValues: { index: number; value: string | number | null }[] | null;
}

/** What was measured of one item. */
export interface MeasurementItemRecord {
  itemId: Id;
  itemName?: string;
  inspectionId?: Id;
  isOk?: Judgement;
  files?: BillFile[] | null;
  designValues?: { value: string | number | null }[] | null;
  measurementRecords?: MeasurementPoint[] | null;
  /** Only where a failed item is measured again: what it answers, and the review once it is kept. */
  type?: 'review';
  rectificationId?: Id;
  reviewId?: Id;
  /** A change was sent without an answer and perhaps given up: the server may have other values than these. */
  isUnsure?: boolean;
  [field: string]: unknown;
}

export const MEASURED_FIELDS: OwnFields<MeasurementItemRecord> = [
  'itemId',
  'isOk',
  {
    files: PHOTO_FIELDS,
    designValues: ['value'],
    measurementRecords: ['isOk', { measureValues: ['index', 'value'] }],
  },
];

/** Where a bill measures what, and with whom. */
export interface MeasurementBaseInfo {
  buildingName?: string;
  floorName?: string;
  elementName?: string;
  items?: MeasurementItemRecord[] | null;
  /** In the body of a review: the bill and the rectification that it answers. */
  inspectionId?: Id;
  rectificationId?: Id;
  [field: string]: unknown;
}

/** The result of a bill, and who has to rectify it until when. */
export interface MeasurementStateInfo {
  inspectionId?: Id;
  isOk?: Judgement;
  needRectification?: boolean;
  lastRectificationDate?: number | null;
  rectificationId?: Id;
  records?: MeasurementItemRecord[];
  [field: string]: unknown;
}

/** Each part is sent only when it was changed; the server leaves the others as they are. */
export interface MeasurementBody extends BillBody {
  baseInfo?: MeasurementBaseInfo | null;
  stateInfo?: MeasurementStateInfo;
  records?: MeasurementItemRecord[];
  /** The state of the bill or review with which the page began. Work without a network has none. */
  basedOn?: number;
}

/** The review of a bill, either point by point or in a few words. */
export type MeasurementReviewBody = MeasurementBody & Partial<ReviewBody>;

export interface MeasurementInfo extends InspectionInfo {
  isOk?: Judgement;
  /** Somebody has set it qualified by hand. */
  isManualSet?: boolean;
  items?: MeasurementItemRecord[] | null;
}

export interface MeasurementProgressInfo extends ProgressInfo {
  isOk?: Judgement;
  needRectification?: boolean;
  items?: MeasurementItemRecord[] | null;
}

export type MeasurementListRow = BillListRow &
  Pick<MeasurementInfo, 'isOk' | 'isManualSet' | 'items'> & {
    buildingName?: string;
    floorName?: string;
    elementName?: string;
    stageName?: string;
  };
