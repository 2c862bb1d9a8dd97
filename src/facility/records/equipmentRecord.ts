import type { AttachmentFile } from '@/api/attachment';
import type { EquipmentRecord } from '@/api/equipment';
import { DateUtil } from '@/core/DateUtil';
import { isMe } from '@/core/isMe';
import { type OwnFields, PHOTO_FIELDS } from '@/core/ownFields';
import { storage } from '@/core/storage';
import { toFiles } from '../uploadPhotos';

/**
 * A draft belongs to its author; nobody else can do anything with it. Where the server doesn't name him, it refuses
 * the others itself.
 */
export const isOwnDraft = ({ committed, creatorId }: EquipmentRecord): boolean =>
  !committed && (!creatorId || isMe(creatorId));

/** The form's steps: basic data, other data, photos, and the overview of them all. */
export type EditType = 'base' | 'other' | 'image' | 'confirm';

export interface FormPlace {
  editType: EditType;
  /** The step was opened from the overview, and leads back to it. */
  isSingle?: boolean;
  /** The other data were passed over, so that what they hold does not count. */
  skip?: boolean;
}

/** What goes when the second step is passed over. */
const OTHER_FIELDS = [
  'quantity',
  'unit',
  'specification',
  'modelNum',
  'elementId',
  'elementName',
  'manufacturer',
  'brand',
  'supplier',
] as const;

const FORM_FIELDS = [
  'batchCode',
  'approachDate',
  'facilityCode',
  'facilityName',
  'qualified',
  ...OTHER_FIELDS,
] as const;

const BASE_TEXTS = ['acceptanceCompanyName', 'batchCode', 'facilityCode', 'facilityName'] as const;

export const OWN_FIELDS = [
  'acceptanceCompanyId',
  // The server may know the element by another name.
  ...FORM_FIELDS.filter(name => name !== 'elementName'),
  { files: PHOTO_FIELDS },
] as const satisfies OwnFields<EquipmentRecord>;

/** Whether the first step has all that a record needs. */
export const check = (record: EquipmentRecord): boolean =>
  BASE_TEXTS.every(name => record[name]) && DateUtil.toTime(record.approachDate) > 0;

export const isEditInfoChange = (record: EquipmentRecord, oldData: EquipmentRecord): boolean =>
  ['acceptanceCompanyName', ...FORM_FIELDS].some(
    name => String(record[name] ?? '') !== String(oldData[name] ?? ''),
  ) || JSON.stringify(record.files ?? []) !== JSON.stringify(oldData.files ?? []);

export const clearOtherFields = (record: EquipmentRecord): EquipmentRecord => ({
  ...record,
  ...Object.fromEntries(OTHER_FIELDS.map(name => [name, ''])),
});

/** A record as the server takes it. */
export const toBody = (record: EquipmentRecord): EquipmentRecord => ({
  ...record,
  files: toFiles((record.files ?? []) as AttachmentFile[]),
  qualified: record.qualified !== false,
  projectId: storage.loadProject(),
  projectName: storage.loadCurrentProjectName(),
});

/** Where the button at the end of a step leads. */
export const findNextPlace = ({ editType, isSingle, skip }: FormPlace): FormPlace => {
  if (isSingle || editType === 'image') return { editType: 'confirm' };
  return editType === 'base' ? { editType: 'other', skip } : { editType: 'image' };
};

/** Where the way back leads within the form; nothing where it leads out. */
export const findPlaceBefore = ({ editType, isSingle }: FormPlace): FormPlace | undefined => {
  if (editType === 'confirm') return undefined;
  if (isSingle) return { editType: 'confirm' };
  if (editType === 'image') return { editType: 'other' };
  return editType === 'other' ? { editType: 'base' } : undefined;
};
