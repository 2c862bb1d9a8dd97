/*
 * Holds what a quality bill adds to the shared create flow. A check point enters the draft from
 * the incoming parameters, is split into a picked entry and an editable name for the first step,
 * and is joined again into an id and a name before toBody picks the fields to send. The rules for
 * required and compared fields use the same draft keys, so a renamed field must change in all
 * these places.
 */
import type { RequiredField } from '@/bills/create/CreateKind';
import type { BillTypeChoice, CreateParams, Draft, EveryField } from '@/bills/create/Draft';
import { commonFieldsOf, relatedBodyOf, relatedFieldsOf } from '@/bills/create/fieldParts';
import type { Id } from '@/core/billTypes';
import {
  TYPE_CODE_QUALITY_ACCEPTANCE,
  TYPE_CODE_QUALITY_INSPECTION,
  TYPE_CODE_QUALITY_PRACTICE,
} from '@/framework/constants';
import { isQualityAcceptCreate, isQualityCheckCreate, isQualityPracticeCreate } from '@/services/rights';
import type { QualitySelection } from './QualityFirstStepRows';

export const INSPECTION_TYPES = {
  INSPECTION: { name: '问题整改', code: TYPE_CODE_QUALITY_INSPECTION },
  PRACTICE: { name: '优秀做法', code: TYPE_CODE_QUALITY_PRACTICE },
  ACCEPTANCE: { name: '隐蔽验收', code: TYPE_CODE_QUALITY_ACCEPTANCE },
};

/** The types that the user may create in the current project. */
export const getSupportInspectionTypes = (): BillTypeChoice[] => [
  ...(isQualityCheckCreate() ? [INSPECTION_TYPES.INSPECTION] : []),
  ...(isQualityPracticeCreate() ? [INSPECTION_TYPES.PRACTICE] : []),
  ...(isQualityAcceptCreate() ? [INSPECTION_TYPES.ACCEPTANCE] : []),
];

/**
 * The tests with "in" copy a key only if the caller gave it, so a check point that was not passed
 * cannot blank an existing one when this draft is spread over another.
 */
export const assembleIncomingData = (params: CreateParams = {}): Draft => ({
  ...relatedFieldsOf(params.relevantModel, params.relevantBlueprint),
  ...('qualityCheckpointId' in params && { qualityCheckpointId: params.qualityCheckpointId }),
  ...('qualityCheckpointName' in params && { qualityCheckpointName: params.qualityCheckpointName }),
});

export const selectCheckPoint = ({ qualityCheckpointId, qualityCheckpointName }: Draft) => {
  const name = (qualityCheckpointName as string | undefined) ?? '';
  // Both names start out equal, so assembleCreateData keeps the id until the text is edited.
  return { pickedCheckPoint: { id: (qualityCheckpointId as Id) ?? 0, name }, checkPointName: name };
};

/** A check point that was written by hand has the id 0. */
export const assembleCreateData = (selection: QualitySelection): Draft & EveryField<QualityFields> => {
  const { pickedCheckPoint, checkPointName } = selection;
  // With id 2 and the name '裂缝' picked, typing '裂缝2' gives the id 0, and typing '裂缝' again brings
  // 2 back.
  const isPicked = checkPointName === pickedCheckPoint.name;
  return {
    ...commonFieldsOf(selection),
    qualityCheckpointId: isPicked ? pickedCheckPoint.id : 0,
    qualityCheckpointName: checkPointName,
  };
};

export const REQUIRED_FIELDS: RequiredField[] = [
  { name: '标段', star: 'showSegmentStar', isMissing: ({ segmentId }) => !segmentId },
  { name: '现场描述', star: 'showDescriptionStar', isMissing: ({ description }) => !description },
  {
    name: '质检项目',
    star: 'showCheckpointStar',
    // Looks at the name, because a check point written by hand is complete although its id is 0.
    isMissing: ({ qualityCheckpointName }) => !qualityCheckpointName,
  },
  { name: '单体', star: 'showBuildingStar', isMissing: ({ buildingId }) => !buildingId },
];

/**
 * The check point counts by its name, which changes with a pick of another name as well as with
 * typing. A field that is not listed, such as inspectionType, can change without counting as an
 * edit.
 */
export const COMPARED_FIELDS = [
  'segmentId',
  'description',
  'qualityCheckpointName',
  'buildingId',
  'drawingStrovaFileId',
  'strovaFileId',
];

interface QualityFields {
  qualityCheckpointId?: Id | null;
  qualityCheckpointName?: string;
}

/**
 * Copies by name, so lists and keys that the form keeps in the draft stay out of the body. A new
 * field is not sent until it is added here or in relatedBodyOf.
 */
export const toBody = (draft: Draft & QualityFields): Draft & EveryField<QualityFields> => ({
  inspectionType: draft.inspectionType,
  id: draft.id,
  code: draft.code,
  description: draft.description,
  files: draft.files,
  qualityCheckpointId: draft.qualityCheckpointId,
  qualityCheckpointName: draft.qualityCheckpointName,
  segmentId: draft.segmentId,
  segmentName: draft.segmentName,
  buildingId: draft.buildingId,
  buildingName: draft.buildingName,
  ...relatedBodyOf(draft),
});
