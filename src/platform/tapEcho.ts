interface Tap {
  x: number;
  y: number;
  /** When the finger touched the screen, not when a busy phone got round to it. */
  time: number;
  /** A browser counts the taps that belong together: this one stands alone. */
  isSingle?: boolean;
}

const ECHO_MS = 450;
const ECHO_DISTANCE = 32;

let lastTap: Tap | null = null;
let hasScreenChanged = false;
let tapCount = 0;
let isDoubled = false;

/** Told when a page or an overlay has come up, or has gone and shows what lay under it. */
export const screenChanged = (): void => {
  hasScreenChanged = true;
};

/** Both halves of a double tap count as one. */
export const countTaps = (): number => tapCount;

/** Whether the last tap was a double one. */
export const isDoubleTap = (): boolean => isDoubled;

const belongsTo = (previous: Tap, tap: Tap) =>
  Math.hypot(tap.x - previous.x, tap.y - previous.y) < ECHO_DISTANCE && tap.time - previous.time < ECHO_MS;

/**
 * The second half of a double tap, landing on whatever the first half opened: on a construction site a
 * gloved thumb often taps twice, and must not press a button that the user has not seen yet.
 */
export const isTapEcho = (tap: Tap): boolean => {
  const isSecond = lastTap !== null && belongsTo(lastTap, tap) && !(hasScreenChanged && tap.isSingle);
  lastTap = tap;
  isDoubled = isSecond;
  if (isSecond) return hasScreenChanged;
  tapCount += 1;
  hasScreenChanged = false;
  return false;
};
