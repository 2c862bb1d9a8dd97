import type { BillBody } from '@/core/billTypes';
import type { RelevantBlueprint, RelevantModel } from '@/services/bimPages';
import type { Selection } from './CreateKind';
import type { Draft } from './Draft';

const drawingFieldsOf = (drawing: RelevantBlueprint): Draft => ({
  drawingStrovaFileId: drawing.drawingStrovaFileId,
  drawingName: drawing.drawingName,
  drawingPositionX: drawing.drawingPositionX,
  drawingPositionY: drawing.drawingPositionY,
});

/**
 * Without an element every field is there and empty: a field that is merely missing would leave the element
 * that was chosen before in the bill.
 */
const modelFieldsOf = ({ markerInfo, ...model }: RelevantModel): Draft => {
  const isChosen = !!model.elementId && !!model.strovaFileId;
  return {
    strovaFileId: isChosen ? model.strovaFileId : undefined,
    elementId: isChosen ? model.elementId : undefined,
    elementName: isChosen ? model.elementName : undefined,
    position: isChosen ? markerInfo?.position : undefined,
    positionCoordinate: isChosen ? markerInfo?.positionCoordinate : undefined,
  };
};

/** What both kinds of bills take from the choices of the first step. */
export const commonFieldsOf = (selection: Selection): Draft => ({
  inspectionType: selection.selectedInspectionType.code,
  description: selection.description,
  ...drawingFieldsOf(selection.relevantBlueprint),
  ...modelFieldsOf(selection.relevantModel),
  buildingId: selection.selectedBuilding.id,
  buildingName: selection.selectedBuilding.name,
  segmentId: selection.selectedSegment.id,
  segmentName: selection.selectedSegment.name,
});

const withoutEmpty = (fields: Draft): Draft =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));

const buildingOf = ({ buildingId, buildingName }: RelevantBlueprint): Draft =>
  buildingId ? { buildingId, buildingName } : {};

/** The element and the place on a drawing from which a new bill was begun, and the building that they tell. */
export const relatedFieldsOf = (model?: RelevantModel, drawing?: RelevantBlueprint): Draft =>
  withoutEmpty({
    ...(drawing && { ...drawingFieldsOf(drawing), ...buildingOf(drawing) }),
    ...(model?.elementId && model.strovaFileId && { ...modelFieldsOf(model), ...buildingOf(model) }),
  });

const toText = (value: unknown) =>
  value === undefined || typeof value === 'string' ? value : JSON.stringify(value);

/** The element and the place on a drawing, as the server takes them. */
export const relatedBodyOf = (draft: Draft): Draft => ({
  drawingStrovaFileId: draft.drawingStrovaFileId,
  drawingName: draft.drawingName,
  drawingPositionX: draft.drawingPositionX,
  drawingPositionY: draft.drawingPositionY,
  elementId: draft.elementId,
  elementName: draft.elementName,
  strovaFileId: draft.strovaFileId,
  position: toText(draft.position),
  positionCoordinate: toText(draft.positionCoordinate),
});

const parse = (text: unknown) => {
  if (typeof text !== 'string' || text === '') return text || undefined;
  try {
    return JSON.parse(text) ?? undefined;
  } catch {
    // Other programs may name the place in words.
    return text;
  }
};

/** Bills hold these as JSON texts; after a save without an element a text can be missing, empty or "null". */
export const parseMarker = ({ position, positionCoordinate }: BillBody) => ({
  position: parse(position),
  positionCoordinate: parse(positionCoordinate),
});
