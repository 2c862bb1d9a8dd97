/*
 * Decides whether a measuring guide is still due, and when the page gets the command to draw. For
 * distances the command waits until the guide is closed; later calls send it at once.
 */
import { storage } from '@/core/storage';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { Toast } from '@/framework/Toast';
import { type ViewerPage, viewerCommands } from '../bridge/viewerCommands';
import { MeasureGuideView } from './MeasureGuideView';

const DISTANCE = 1;
const POINT = 2;

let shown: OverlayKey | null = null;

const show = (page: ViewerPage | null) => {
  const key = overlay.show(<MeasureGuideView onKnown={() => overlay.hide(key)} />, {
    place: 'top',
    onClosed: () => page?.inject(viewerCommands.showMeasureSVG()),
  });
  shown = key;
};

/** Explains each kind of measuring to each user once; after that the page may draw what it measures. */
export const showMeasureGuideView = (page: ViewerPage | null, data: number | string): void => {
  // Zero or unreadable data counts as a distance.
  const kind = Number(data) || DISTANCE;
  if (storage.isTipMeasureGuide(kind)) {
    if (kind === DISTANCE) page?.inject(viewerCommands.showMeasureSVG());
    return;
  }
  // Saved before anything shows, so a repeated call doesn't explain again.
  storage.saveTipMeasureGuide(kind);
  if (kind === POINT) Toast.info('单击已绘制的测量点可继续编辑', 3);
  else if (!overlay.isShown(shown)) show(page);
};
