import type { BillName, Id } from '@/core/billTypes';
import type { Segment } from '@/core/types';

/** The page types name safety bills like this. */
export type BillFeature = Uppercase<Exclude<BillName, 'safety'>> | 'SECURITY';

/** Whose records lie on models and drawings. */
export type RecordFeature = BillFeature | 'EQUIPMENT';

/** What a model or drawing page is opened for: to look, to choose for a form, or to see a feature's records. */
export type PageType =
  | 'PAGE_TYPE_DETAIL'
  | `PAGE_TYPE_NEW_${RecordFeature}`
  | `PAGE_TYPE_EDIT_${RecordFeature}`
  | `PAGE_TYPE_${RecordFeature}_MODEL`;

export type PagePurpose = 'show' | 'new' | 'edit' | 'records';

/** The same in parts. */
export const readPageType = (type: PageType): { purpose: PagePurpose; feature?: RecordFeature } => {
  const [, prefix, feature, suffix] = /^PAGE_TYPE_(NEW_|EDIT_)?([A-Z]+)(_MODEL)?$/.exec(type) ?? [];
  if (!feature || feature === 'DETAIL') return { purpose: 'show' };
  const purpose = suffix ? 'records' : prefix === 'EDIT_' ? 'edit' : 'new';
  return { purpose, feature: feature as RecordFeature };
};

/** Where a record lies on a drawing. */
export interface RelevantBlueprint {
  drawingStrovaFileId?: Id;
  drawingName?: string;
  drawingPositionX?: number;
  drawingPositionY?: number;
  /** The building that the drawing is of. */
  buildingId?: Id | null;
  buildingName?: string | null;
}

/** The element of a model that a record is about. */
export interface RelevantModel {
  strovaFileId?: Id;
  elementId?: Id;
  elementName?: string;
  buildingId?: Id;
  buildingName?: string;
  markerInfo?: { position?: unknown; positionCoordinate?: unknown };
}

/** The file that a page opens, with the choice made in it before. */
export interface RelevantFile
  extends RelevantModel,
    Pick<RelevantBlueprint, 'drawingStrovaFileId' | 'drawingPositionX' | 'drawingPositionY'> {
  name?: string;
}

export interface RelevantData {
  pageType: PageType;
  selectedSegment?: Partial<Segment>;
  selectedFloor?: { id?: Id; modelFloorId?: Id };
  selectedPartial?: { id: Id; name?: string };
  buildingId?: Id;
  buildingName?: string;
  /** The record belongs to this building and no other. */
  buildingDisable?: boolean;
}

/** A file as the preview of a search result needs it. */
export interface FoundFile {
  fileId: Id;
  name: string;
  versionIndex?: number;
}
