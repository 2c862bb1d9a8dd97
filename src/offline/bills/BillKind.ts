import type { BillListRow, Id, InspectionInfo } from '@/core/billTypes';
import { DbSchema } from '../DbSchema';
import type { SyncType } from '../SyncRecordTable';
import { toListRow } from './BillValue';
import { addStep, writeBill } from './billChanges';
import {
  addMeasurementStep,
  toMeasurementRow,
  toMeasurementTitle,
  writeMeasurement,
} from './measurementChanges';

/** What differs between the kinds of bills in the device's tables. */
export interface BillKind {
  type: SyncType;
  getTableName(): string;
  /** A bill made here keeps this id until the server gives it one. */
  toLocalId(time: number): string;
  isLocalId(id: Id | null | undefined): boolean;
  /** Ids by which a list is narrowed, blanks between them. */
  getCheckpointId(info: InspectionInfo): string;
  toListRow(info: InspectionInfo): BillListRow;
  /** What the sync list calls a bill that has no code yet. */
  getTitle(row: BillListRow): string | undefined;
  /** The bill as its form has written it, over what is known of it. */
  writeBill: typeof writeBill;
  /** The bill with one more rectification or review. */
  addStep: typeof addStep;
}

/** What quality and safety have in common. */
const inspections = {
  toLocalId: (time: number) => `_${time}`,
  isLocalId: (id: Id | null | undefined) => String(id ?? '').startsWith('_'),
  toListRow,
  getTitle: ({ description }: BillListRow) => description,
  writeBill,
  addStep,
};

export const QUALITY_BILLS: BillKind = {
  type: 'quality',
  getTableName: DbSchema.getQualityName,
  ...inspections,
  getCheckpointId: ({ qualityCheckpointId }) => String(qualityCheckpointId ?? ''),
};

export const SAFETY_BILLS: BillKind = {
  type: 'Security',
  getTableName: DbSchema.getSecurityName,
  ...inspections,
  getCheckpointId: ({ lurkingPerilItems }) =>
    ((lurkingPerilItems as { id: Id }[] | undefined) ?? []).map(({ id }) => `${id} `).join('') || '0',
};

export const MEASUREMENT_BILLS: BillKind = {
  type: 'measurement',
  getTableName: DbSchema.getMeasurementName,
  toLocalId: time => `-${time}`,
  isLocalId: id => Number(id) < 0,
  getCheckpointId: () => '',
  toListRow: toMeasurementRow,
  getTitle: toMeasurementTitle,
  writeBill: writeMeasurement,
  addStep: addMeasurementStep,
};
