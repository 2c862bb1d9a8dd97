/*
 * Holds the rules for the fields of a safety bill during creation. Incoming parameters become a
 * draft, selectHazards lifts place, hazard type and hazards from the draft into the selection,
 * assembleCreateData flattens the selection into draft fields again, and toBody picks what is
 * sent. The required and compared fields refer to these flat drafts. One rule runs through several
 * steps: a building belongs to a bill only in the work area.
 */
import type { LurkingPerilItem } from '@/api/safety';
import type { RequiredField, Selection } from '@/bills/create/CreateKind';
import type { BillTypeChoice, CreateParams, Draft, EveryField } from '@/bills/create/Draft';
import { commonFieldsOf, relatedBodyOf, relatedFieldsOf } from '@/bills/create/fieldParts';
import type { DictItem } from '@/core/types';
import {
  TYPE_CODE_QUALITY_ACCEPTANCE,
  TYPE_CODE_QUALITY_INSPECTION,
  TYPE_CODE_QUALITY_PRACTICE,
} from '@/framework/constants';
import { isSafetyAcceptCreate, isSafetyCheckCreate, isSafetyPracticeCreate } from '@/services/rights';

/**
 * Safety bills carry the same type codes as quality bills and differ in the names shown.
 */
export const INSPECTION_TYPES = {
  INSPECTION: { name: '安全整改', code: TYPE_CODE_QUALITY_INSPECTION },
  PRACTICE: { name: '优秀做法', code: TYPE_CODE_QUALITY_PRACTICE },
  ACCEPTANCE: { name: '隐蔽验收', code: TYPE_CODE_QUALITY_ACCEPTANCE },
};

/** The types that the user may create in the current project. */
export const getSupportInspectionTypes = (): BillTypeChoice[] => [
  ...(isSafetyCheckCreate() ? [INSPECTION_TYPES.INSPECTION] : []),
  ...(isSafetyPracticeCreate() ? [INSPECTION_TYPES.PRACTICE] : []),
  ...(isSafetyAcceptCreate() ? [INSPECTION_TYPES.ACCEPTANCE] : []),
];

/** A hazard item as bills name it. */
export type ChosenHazard = Pick<LurkingPerilItem, 'id' | 'name'>;

export interface SafetySelection extends Selection {
  /**
   * Partial, because a place not yet chosen has neither code nor name. The same holds for the
   * hazard type below.
   */
  selectedLocation: Partial<DictItem>;
  selectedLurkingPerilType: Partial<DictItem>;
  lurkingPerilItems: ChosenHazard[];
}

interface SafetyFields {
  addressCode?: string;
  addressName?: string;
  lurkingPerilTypeCode?: string;
  lurkingPerilTypeName?: string;
  /**
   * May be null as well as absent, so readers have to treat both as an empty list.
   */
  lurkingPerilItems?: ChosenHazard[] | null;
}

type SafetyDraft = Draft & SafetyFields;

/**
 * Compared with the place's code, never its name, both for clearing the building and for demanding
 * it.
 */
const WORK_AREA = 'Domvale_Safety_Address_Job';

/** Of all places on a site only the work area has the project's buildings. */
export const isInBuilding = ({ selectedLocation }: Pick<SafetySelection, 'selectedLocation'>): boolean =>
  selectedLocation.code === WORK_AREA;

/**
 * Makes the draft with which a bill is opened from elsewhere. Hazards are cut down to id and name,
 * because callers such as the catalogue pass whole entries. Without parameters the list is empty.
 */
export const assembleIncomingData = (params: CreateParams = {}): SafetyDraft => ({
  ...relatedFieldsOf(params.relevantModel, params.relevantBlueprint),
  lurkingPerilItems: ((params.lurkingPerilItems as ChosenHazard[] | undefined) ?? []).map(({ id, name }) => ({
    id,
    name,
  })),
});

/**
 * The inverse of the flat fields in assembleCreateData; a field added to one needs its counterpart
 * in the other, or the choice is lost on the way.
 */
export const selectHazards = (draft: SafetyDraft): Omit<SafetySelection, keyof Selection> => ({
  selectedLocation: { code: draft.addressCode, name: draft.addressName },
  selectedLurkingPerilType: { code: draft.lurkingPerilTypeCode, name: draft.lurkingPerilTypeName },
  lurkingPerilItems: draft.lurkingPerilItems ?? [],
});

/**
 * The order of the spreads matters: the common fields bring the building, and the clearing after
 * them overrides it. Building 5 with 1#楼 in the office becomes two empty strings; in the work area
 * the spread of false adds nothing and 5 stays.
 */
export const assembleCreateData = (selection: SafetySelection): Draft & EveryField<SafetyFields> => ({
  ...commonFieldsOf(selection),
  ...(!isInBuilding(selection) && { buildingId: '', buildingName: '' }),
  addressCode: selection.selectedLocation.code,
  addressName: selection.selectedLocation.name,
  lurkingPerilTypeCode: selection.selectedLurkingPerilType.code,
  lurkingPerilTypeName: selection.selectedLurkingPerilType.name,
  lurkingPerilItems: selection.lurkingPerilItems,
});

/**
 * The order is that of the names in the message about missing fields. Tests are by falsiness, so
 * null, undefined and an empty string all count as missing.
 */
export const REQUIRED_FIELDS: RequiredField[] = [
  { name: '标段', star: 'showSegmentStar', isMissing: ({ segmentId }) => !segmentId },
  { name: '现场描述', star: 'showDescriptionStar', isMissing: ({ description }) => !description },
  { name: '地点', star: 'showLocationStar', isMissing: ({ addressCode }) => !addressCode },
  {
    name: '单体',
    star: 'showBuildingStar',
    // Demanded under the same condition under which assembleCreateData keeps it; otherwise a bill
    // elsewhere could not pass, since its building is always cleared.
    isMissing: ({ addressCode, buildingId }) => addressCode === WORK_AREA && !buildingId,
  },
  {
    name: '隐患类型',
    star: 'showSecurityTypeStar',
    isMissing: ({ lurkingPerilTypeCode }) => !lurkingPerilTypeCode,
  },
  {
    name: '隐患项目',
    star: 'showCheckpointStar',
    // Null, undefined and an empty list all count as nothing chosen.
    isMissing: ({ lurkingPerilItems }: SafetyDraft) => !lurkingPerilItems?.length,
  },
];

/**
 * Names the draft fields that decide whether leaving would lose changes. Codes and ids stand for
 * their names, so a place is compared by addressCode without addressName.
 */
export const COMPARED_FIELDS = [
  'description',
  'segmentId',
  'addressCode',
  'buildingId',
  'lurkingPerilTypeCode',
  'lurkingPerilItems',
  'drawingStrovaFileId',
  'strovaFileId',
];

/**
 * Lists the fields one by one, so that what a draft carries besides, such as choice lists or the
 * stored bill, does not slip into the request. A new field has to be added here to be sent. The
 * related fields are spread last and win over a like-named key.
 */
export const toBody = (draft: SafetyDraft): Draft & EveryField<SafetyFields> => ({
  inspectionType: draft.inspectionType,
  id: draft.id,
  code: draft.code,
  description: draft.description,
  files: draft.files,
  safetyCheckpointId: draft.safetyCheckpointId,
  safetyCheckpointName: draft.safetyCheckpointName,
  addressCode: draft.addressCode,
  addressName: draft.addressName,
  segmentId: draft.segmentId,
  segmentName: draft.segmentName,
  buildingId: draft.buildingId,
  buildingName: draft.buildingName,
  lurkingPerilTypeCode: draft.lurkingPerilTypeCode,
  lurkingPerilTypeName: draft.lurkingPerilTypeName,
  lurkingPerilItems: draft.lurkingPerilItems,
  ...relatedBodyOf(draft),
});
