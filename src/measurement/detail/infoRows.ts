/*
 * Turns a bill into label and value rows for the cards that show it. `basicInfoRows` appends the
 * two place rows to its own and then drops each row with an empty value, while `rectifyInfoRows`
 * keeps its first three rows whatever they hold.
 */
import type { InfoRow } from '@/bills/detail/DetailKind';
import { assigneesOf } from '@/bills/detail/timeline';
import type { MeasurementInfo } from '@/core/measurementTypes';
import type { DictItem } from '@/core/types';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { BimFileEntry } from '@/services/BimFileEntry';
import type { RelevantBlueprint, RelevantModel } from '@/services/bimPages';

const text = (value: unknown) => (value as string | null | undefined) ?? '';

/**
 * A missing list counts as empty. A null party, or one whose name is null, leaves no gap, because
 * `flatMap` flattens the empty array away: A, null and B give `A,B`.
 */
export const partiesOf = ({ deptTypes }: MeasurementInfo): string =>
  ((deptTypes as (DictItem | null)[] | null | undefined) ?? []).flatMap(party => party?.name ?? []).join(',');

/**
 * A floor without a building gives `F2`, not `_F2`; with neither, the empty result makes
 * `basicInfoRows` drop the row.
 */
const areaOf = ({ buildingName, floorName }: MeasurementInfo): string =>
  [buildingName, floorName].filter(Boolean).join('_');

/** Where on a model and on a drawing; a tap shows the place. */
const placeRows = (info: MeasurementInfo): InfoRow[] => {
  const { strovaFileId, elementId, elementName } = info as RelevantModel;
  const drawing = info as RelevantBlueprint;
  return [
    {
      label: '实测部位：',
      value: elementName,
      onOpen: () => BimFileEntry.showModelFromDetail(null, { strovaFileId, elementId }),
    },
    {
      label: '图纸定位：',
      value: drawing.drawingName,
      onOpen: () => BimFileEntry.showBlueprintFromDetail(null, drawing),
    },
  ];
};

/** Only the area is known of every bill. */
export const basicInfoRows = (info: MeasurementInfo): InfoRow[] =>
  [
    { label: '实测区域：', value: areaOf(info) },
    { label: '分部分项工程：', value: text(info.partialName) },
    { label: '构件类型：', value: text(info.elementTypeName) },
    ...placeRows(info),
  ].filter(({ value }) => value);

export const rectifyInfoRows = (info: MeasurementInfo): InfoRow[] => {
  // Asked for once, as it decides whether the last row exists at all and also fills it.
  const assignees = assigneesOf(info);
  return [
    { label: '整改日期：', value: formatUnixtimestampSimple(info.lastRectificationDate) },
    { label: '责任单位：', value: text(info.constructionCompanyName) },
    { label: '责任人：', value: text(info.responsibleUserName) },
    ...(assignees ? [{ label: '被分派人：', value: assignees }] : []),
  ];
};
