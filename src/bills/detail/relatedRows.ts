/*
 * Turns a bill into two rows, one for its drawing and one for its model element. A row without a
 * target has no `onOpen`.
 */
import type { InspectionInfo } from '@/core/billTypes';
import { BimFileEntry } from '@/services/BimFileEntry';
import type { RelevantBlueprint, RelevantModel } from '@/services/bimPages';
import { parseMarker } from '../create/fieldParts';
import type { InfoRow } from './DetailKind';

/** Where the bill lies; a tap shows the place. */
export const relatedRows = (info: InspectionInfo): InfoRow[] => {
  const drawing = info as RelevantBlueprint;
  const { strovaFileId, elementId, elementName } = info as RelevantModel;
  // The marker is parsed on the tap and not while the rows are built. An element with an id but no
  // name still opens, under a general label.
  const showModel = () =>
    BimFileEntry.showModelFromDetail(null, { strovaFileId, elementId, markerInfo: parseMarker(info) });
  return [
    {
      label: '关联图纸：',
      value: drawing.drawingName,
      onOpen: drawing.drawingName ? () => BimFileEntry.showBlueprintFromDetail(null, drawing) : undefined,
    },
    {
      label: '关联模型：',
      value: elementName || (elementId ? '查看构件' : undefined),
      onOpen: elementId ? showModel : undefined,
    },
  ];
};
