import { isSameId } from '@/core/isSameId';
import type { Building, Segment } from '@/core/types';
import type { RelevantModel } from '@/services/bimPages';
import type { CreateKind, Selection } from './CreateKind';
import type { Choice, CreateParams, Draft } from './Draft';
import { commonFieldsOf } from './fieldParts';
import { buildingsOf, findById, findSegmentOf } from './places';

/** Keeps the building that is in the segment; an only building needs no choice. */
export const chooseSegment = (
  { selectedBuilding }: Selection,
  segment: Segment,
  buildings?: Building[],
): Partial<Selection> => {
  const offered = buildingsOf(segment, buildings);
  const isElsewhere = !!selectedBuilding.id && offered.length > 0 && !findById(offered, selectedBuilding.id);
  const [only] = offered.length === 1 ? offered : [];
  return {
    selectedSegment: segment,
    ...(isElsewhere && { selectedBuilding: {}, relevantModel: {} }),
    ...(only && { selectedBuilding: { id: only.id, name: only.name } }),
  };
};

/** A model element belongs to one building. */
export const chooseBuilding = (
  { selectedBuilding }: Selection,
  { id, name }: Choice,
): Partial<Selection> => ({
  selectedBuilding: { id, name },
  ...(!isSameId(id, selectedBuilding.id) && { relevantModel: {} }),
});

/** An element brings its building along, and the segment of that one where the chosen one doesn't hold it. */
export const chooseModel = (
  { selectedBuilding, selectedSegment }: Selection,
  model: RelevantModel,
  { segments = [], buildings }: Draft,
): Partial<Selection> => {
  const { buildingId, buildingName } = model;
  if (!buildingId) return { relevantModel: model };
  const offered = buildingsOf(selectedSegment as Partial<Segment>, buildings);
  const fits = !!selectedSegment.id && (offered.length === 0 || !!findById(offered, buildingId));
  return {
    relevantModel: model,
    selectedBuilding: isSameId(buildingId, selectedBuilding.id)
      ? selectedBuilding
      : { id: buildingId, name: buildingName },
    selectedSegment: fits ? selectedSegment : (findSegmentOf(buildingId, segments) ?? selectedSegment),
  };
};

const readSelection = (draft: Draft): Selection => ({
  selectedInspectionType: { code: draft.inspectionType },
  description: draft.description ?? '',
  selectedSegment: {},
  selectedBuilding: { id: draft.buildingId, name: draft.buildingName },
  relevantBlueprint: draft,
  relevantModel: {
    strovaFileId: draft.strovaFileId,
    elementId: draft.elementId,
    elementName: draft.elementName,
    markerInfo: { position: draft.position, positionCoordinate: draft.positionCoordinate },
  },
});

/** The choices of the first step at its start: those of the bill, and what leaves nothing to choose. */
export const startSelection = (kind: CreateKind, draft: Draft): Selection => {
  const { segments = [], buildings, segmentId, buildingId } = draft;
  const selection = { ...readSelection(draft), ...kind.selectOwn(draft) };
  const segment = findById(segments, segmentId) ?? (segments.length === 1 ? segments[0] : undefined);
  if (!segment) return selection;
  const isComplete = !!segmentId && !!buildingId;
  return {
    ...selection,
    ...(isComplete ? { selectedSegment: segment } : chooseSegment(selection, segment, buildings)),
  };
};

/** Whether a new bill begins at a spot that its user has just touched, on a drawing or on a model. */
export const isPlaced = ({ relevantModel, relevantBlueprint }: CreateParams): boolean =>
  !!relevantModel?.elementId || relevantBlueprint?.drawingPositionX != null;

/** What has come back, at the spot that was touched last: as if its user had chosen that in the form. */
export const moveToPlace = (
  kind: CreateKind,
  { relevantModel, relevantBlueprint }: CreateParams,
  draft: Draft,
): Draft => {
  const selection = startSelection(kind, draft);
  const { elementName } = draft;
  return commonFieldsOf({
    ...selection,
    ...(relevantBlueprint && { relevantBlueprint }),
    ...(relevantModel && chooseModel(selection, { ...relevantModel, elementName }, draft)),
  });
};
