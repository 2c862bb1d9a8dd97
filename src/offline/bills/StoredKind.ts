import type { BillListRow, Id, InspectionInfo } from '@/core/billTypes';
import { DbSchema } from '../DbSchema';
import { toListRow } from './BillValue';
import { addStep, writeBill } from './billChanges';
import {
  addMeasurementStep,
  toMeasurementRow,
  toMeasurementTitle,
  writeMeasurement,
} from './measurementChanges';
import type { RowKind } from './RowKind';

/** What differs between the kinds of bills in the device's tables. */
export interface StoredKind extends RowKind {
  getTableName(): string;
  /** A bill made here keeps this id until the server gives it one. */
  toLocalId(time: number): string;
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
  toListRow,
  getTitle: ({ description }: BillListRow) => description,
  writeBill,
  addStep,
};

export const QUALITY_BILLS: StoredKind = {
  type: 'quality',
  getTableName: DbSchema.getQualityName,
  ...inspections,
  getCheckpointId: ({ qualityCheckpointId }) => String(qualityCheckpointId ?? ''),
};

export const SAFETY_BILLS: StoredKind = {
  type: 'Security',
  getTableName: DbSchema.getSecurityName,
  ...inspections,
  getCheckpointId: ({ lurkingPerilItems }) =>
    ((lurkingPerilItems as { id: Id }[] | undefined) ?? []).map(({ id }) => `${id} `).join('') || '0',
};

export const MEASUREMENT_BILLS: StoredKind = {
  type: 'measurement',
  getTableName: DbSchema.getMeasurementName,
  toLocalId: time => `-${time}`,
  getCheckpointId: () => '',
  toListRow: toMeasurementRow,
  getTitle: toMeasurementTitle,
  writeBill: writeMeasurement,
  addStep: addMeasurementStep,
};
