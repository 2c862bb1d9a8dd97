/*
 * Turns the state of the set-up form into what the user is told and what the server is sent.
 * findMissing has to pass before a body is built, since the builders check nothing themselves.
 * Both request builders end in toBody, which puts project and inspection company underneath the
 * fields given to it. A new bill takes its fields from the form, while a change of parties copies
 * them from the existing bill.
 */
import type { MeasurementBaseInfo, MeasurementBody, MeasurementInfo } from '@/core/measurementTypes';
import { storage } from '@/core/storage';
import type { DictItem } from '@/core/types';
import type { RelevantBlueprint } from '@/services/bimPages';
import type { Area, BasicInfo } from '../measurementSlices';

/** What the user has put in, without the lists that he chose from. */
export const toInput = ({
  participants: _parties,
  buildings: _buildings,
  itemNodes: _items,
  ...input
}: BasicInfo): Partial<BasicInfo> => input;

/** The server wants a unit that inspects a new bill, and takes any. */
const INSPECTION_COMPANY = { inspectionCompanyId: 1234, inspectionCompanyName: '测试单位' };

/**
 * The parts 实测区域 and 实测细项 give 您还未选择实测区域、实测细项!
 */
export const describeMissing = (parts: string[]): string => `您还未选择${parts.join('、')}!`;

/** What is missing before the bill can be saved, for the user. */
export const findMissing = ({
  userParticipant,
  selectedParticipants,
  areaInfo,
  selectedItems,
}: BasicInfo): string | null => {
  const { selectedBuilding, selectedFloor } = areaInfo;
  // The floor is asked for only once a building is chosen, so at most one of the two area messages
  // appears. For the parties either list will do. Parts that are not missing yield false or
  // undefined and are filtered out.
  const missing = [
    userParticipant.length + selectedParticipants.length === 0 && '实测参与方',
    !selectedBuilding && '实测区域',
    selectedBuilding && !selectedFloor && '实测区域—楼层',
    selectedItems.length === 0 && '实测细项',
  ].filter(part => !!part) as string[];
  return missing.length > 0 ? describeMissing(missing) : null;
};

/** Each party once, in the order in which they come. */
export const mergeParties = (...lists: DictItem[][]): DictItem[] => {
  const parties = lists.flat();
  // Keeps an entry only at the first place where its code occurs. For the codes O, C, O the third
  // entry finds index 0 instead of its own 2 and is dropped. If names differ under one code, the
  // first one stays.
  return parties.filter(({ code }, index) => parties.findIndex(party => party.code === code) === index);
};

/** Of the model or drawing on which a bill begins. */
export const toArea = ({
  buildingId: id,
  buildingName: name,
}: Pick<RelevantBlueprint, 'buildingId' | 'buildingName'>): Area =>
  id ? { selectedBuilding: { id, name: name ?? '' } } : {};

/**
 * The position means nothing without its drawing, so the four fields go together or not at all.
 * Spreading undefined adds no keys.
 */
const drawingOf = ({ relevantBlueprint }: BasicInfo) => {
  const { drawingStrovaFileId, drawingName, drawingPositionX, drawingPositionY } = relevantBlueprint;
  return drawingStrovaFileId
    ? { drawingStrovaFileId, drawingName, drawingPositionX, drawingPositionY }
    : undefined;
};

/**
 * The given fields come last and win over the defaults. A key that is present with the value
 * undefined would win too, so a caller that wants a default must leave the key out.
 */
const toBody = (baseInfo: MeasurementBaseInfo): MeasurementBody => ({
  baseInfo: {
    projectId: storage.loadProject(),
    projectName: storage.loadCurrentProjectName(),
    ...INSPECTION_COMPANY,
    ...baseInfo,
  },
});

/**
 * What was not chosen is undefined here, and such keys disappear when the body is written as JSON.
 */
export const buildBasicInfoRequestParams = (basicInfo: BasicInfo): MeasurementBody => {
  const { areaInfo, selectedPartial, selectedElementType, relevantModel, selectedItems } = basicInfo;
  const { selectedBuilding, selectedFloor } = areaInfo;
  return toBody({
    deptTypes: mergeParties(basicInfo.userParticipant, basicInfo.selectedParticipants),
    buildingId: selectedBuilding?.id,
    buildingName: selectedBuilding?.name,
    floorId: selectedFloor?.id,
    floorName: selectedFloor?.name,
    partialId: selectedPartial?.id,
    partialName: selectedPartial?.name,
    elementTypeId: selectedElementType?.elementTypeId,
    elementTypeName: selectedElementType?.name,
    ...drawingOf(basicInfo),
    elementId: relevantModel.elementId,
    elementName: relevantModel.elementName,
    strovaFileId: relevantModel.strovaFileId,
    items: selectedItems.map(({ id, name }) => ({ itemId: id, itemName: name })),
  });
};

/**
 * The fields that buildPartiesRequestParams copies from an existing bill. Those that are null or
 * undefined there are skipped, so that they do not override the defaults in toBody. Zero and empty
 * strings are copied. A new set-up field has to be added here as well, or it is missing from the
 * request when the parties change.
 */
const SET_UP_FIELDS = [
  'projectId',
  'projectName',
  'inspectionCompanyId',
  'inspectionCompanyName',
  'buildingId',
  'buildingName',
  'floorId',
  'floorName',
  'partialId',
  'partialName',
  'elementTypeId',
  'elementTypeName',
  'drawingStrovaFileId',
  'drawingName',
  'drawingPositionX',
  'drawingPositionY',
  'elementId',
  'elementName',
  'strovaFileId',
];

/** An existing bill with other parties; everything else of its set-up goes back as it came. */
export const buildPartiesRequestParams = (info: MeasurementInfo, deptTypes: DictItem[]): MeasurementBody =>
  toBody({
    deptTypes,
    ...Object.fromEntries(
      SET_UP_FIELDS.flatMap(field => ((info[field] ?? null) === null ? [] : [[field, info[field]]])),
    ),
    items: (info.items ?? []).map(({ itemId, itemName }) => ({ itemId, itemName })),
  });
