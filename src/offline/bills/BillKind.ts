import type { Id, InspectionInfo } from '@/core/billTypes';
import { DbSchema } from '../DbSchema';
import type { SyncType } from '../SyncRecordTable';

/** What differs between the kinds of bills in the device's tables. */
export interface BillKind {
  type: SyncType;
  getTableName(): string;
  /** A bill made here keeps this id until the server gives it one. */
  toLocalId(time: number): string;
  isLocalId(id: Id | null | undefined): boolean;
  /** Ids by which a list is narrowed, blanks between them. */
  getCheckpointId(info: InspectionInfo): string;
}

const underscoreIds = {
  toLocalId: (time: number) => `_${time}`,
  isLocalId: (id: Id | null | undefined) => String(id ?? '').startsWith('_'),
};

export const QUALITY_BILLS: BillKind = {
  type: 'quality',
  getTableName: DbSchema.getQualityName,
  ...underscoreIds,
  getCheckpointId: ({ qualityCheckpointId }) => String(qualityCheckpointId ?? ''),
};

export const SAFETY_BILLS: BillKind = {
  type: 'Security',
  getTableName: DbSchema.getSecurityName,
  ...underscoreIds,
  getCheckpointId: ({ lurkingPerilItems }) =>
    ((lurkingPerilItems as { id: Id }[] | undefined) ?? []).map(({ id }) => `${id} `).join('') || '0',
};
