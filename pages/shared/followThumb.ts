/** In gloves, a tap takes its time. */
const TAP_MS = 1000;
const TAP_REACH = 10;
const SECOND_TAP_MS = 300;
const SECOND_TAP_REACH = 30;
/** So many pixels of the thumb's way halve or double the distance. */
const ZOOM_WAY = 120;

interface Followers {
  onTap(x: number, y: number): void;
  onDoubleTap(x: number, y: number): void;
  /** Nearer with a factor below one. */
  onZoom(factor: number): void;
  /** While every tap counts for itself. */
  isSingle?(): boolean;
}

/** Tells taps from moves. A second tap that stays down and moves zooms, so that one thumb is enough. */
export const followThumb = (area: HTMLElement, { onTap, onDoubleTap, onZoom, isSingle }: Followers): void => {
  let down: { x: number; y: number; time: number; isSecond: boolean } | undefined;
  let lastTap = { x: 0, y: 0, time: Number.NEGATIVE_INFINITY };
  let zoomY = 0;

  const press = (event: PointerEvent) => {
    // A second finger belongs to a pinch.
    if (!event.isPrimary) {
      down = undefined;
      return;
    }
    const isNear = Math.hypot(event.clientX - lastTap.x, event.clientY - lastTap.y) < SECOND_TAP_REACH;
    const isSecond = isNear && event.timeStamp - lastTap.time < SECOND_TAP_MS && !isSingle?.();
    down = { x: event.clientX, y: event.clientY, time: event.timeStamp, isSecond };
    zoomY = event.clientY;
    if (isSecond) event.stopPropagation();
  };

  const move = (event: PointerEvent) => {
    if (!down?.isSecond || !event.isPrimary || !event.buttons) return;
    event.stopPropagation();
    onZoom(2 ** ((zoomY - event.clientY) / ZOOM_WAY));
    zoomY = event.clientY;
  };

  // Acts at the click that follows: an earlier one would hit what the tap has just put under the finger.
  const tap = (event: MouseEvent) => {
    if (!down) return;
    const { x, y, time, isSecond } = down;
    down = undefined;
    const isMoved = Math.hypot(event.clientX - x, event.clientY - y) > TAP_REACH;
    if (isMoved || event.timeStamp - time > TAP_MS) return;
    lastTap = { x, y, time: isSecond ? Number.NEGATIVE_INFINITY : event.timeStamp };
    if (isSecond) onDoubleTap(x, y);
    else onTap(x, y);
  };

  area.addEventListener('pointerdown', press, true);
  area.addEventListener('pointermove', move, true);
  area.addEventListener('click', tap, true);
};
