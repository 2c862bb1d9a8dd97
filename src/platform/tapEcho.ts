interface Tap {
  x: number;
  y: number;
  time: number;
}

const ECHO_MS = 450;
const ECHO_DISTANCE = 32;

let lastTap: Tap | null = null;
let screenChangedAt = 0;

/** Told when a page or an overlay has come up. */
export const screenChanged = (): void => {
  screenChangedAt = Date.now();
};

/**
 * The second half of a double tap, landing on whatever the first half opened: on a construction site a
 * gloved thumb often taps twice, and must not press a button that the user has not seen yet.
 */
export const isTapEcho = (tap: Tap): boolean => {
  const previous = lastTap;
  lastTap = tap;
  if (!previous || screenChangedAt < previous.time) return false;
  const isNear = Math.hypot(tap.x - previous.x, tap.y - previous.y) < ECHO_DISTANCE;
  return isNear && tap.time - previous.time < ECHO_MS;
};
