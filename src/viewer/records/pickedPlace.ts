import type { RelevantBlueprint, RelevantFile, RelevantModel } from '@/services/bimPages';
import type { ElementPick, MarkerInfo } from '../bridge/BridgeMessage';

/** Keeps of the earlier mark what the new one doesn't tell. */
export const getMarkerInfo = (marker: MarkerInfo = {}, earlier?: RelevantModel['markerInfo']): MarkerInfo => {
  const before = earlier as MarkerInfo | undefined;
  const positionCoordinate =
    marker.positionCoordinate ??
    (before ? before.positionCoordinate : ({} as MarkerInfo['positionCoordinate']));
  const { position } = marker;
  if (!before?.position || !position || position.sectionBoxState) return { ...marker, positionCoordinate };
  const { sectionBoxState } = before.position;
  return { position: { ...position, sectionBoxState }, positionCoordinate };
};

export const toRelevantModel = (file: RelevantFile, pick?: ElementPick): RelevantModel => ({
  ...file,
  elementId: pick?.elementId,
  markerInfo: getMarkerInfo(pick?.markerInfo, file.markerInfo),
});

/** The drawing belongs to the record also without a point; who takes the point away takes away the drawing. */
export const toRelevantBlueprint = (file: RelevantFile, pick?: ElementPick): RelevantBlueprint => {
  const { drawingStrovaFileId, name, drawingPositionX: earlier, buildingId, buildingName } = file;
  // The page of another platform tells every place in its mark.
  const { x, y } = pick?.markerInfo?.positionCoordinate ?? {};
  const { drawingPositionX = x, drawingPositionY = y } = pick ?? {};
  const wasTakenAway = earlier != null && drawingPositionX === undefined;
  if (wasTakenAway) return {};
  return {
    drawingStrovaFileId,
    drawingName: name,
    drawingPositionX,
    drawingPositionY,
    buildingId,
    buildingName,
  };
};
