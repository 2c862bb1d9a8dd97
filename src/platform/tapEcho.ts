interface Tap {
  x: number;
  y: number;
  /** When the finger touched the screen, not when a busy phone got round to it. */
  time: number;
  /** A browser counts the taps that belong together: this one stands alone. */
  isSingle?: boolean;
  /** By a mouse or a key, whose user looks at what he presses; a thumb hides it. */
  isAimed?: boolean;
}

const ECHO_MS = 450;
const ECHO_DISTANCE = 32;
/** For so long after a change, a thumb that stays where it was means what it saw before. */
const BLIND_MS = 500;
/** What a tap begins may come a little later, after a dialog has gone or on a busy phone. */
const BEGIN_MS = 1000;

let lastTap: Tap | null = null;
let hasScreenChanged = false;
let changedAt = 0;
let tapCount = 0;
let isDoubled = false;
let isBlind = false;
let heardAt = 0;

/**
 * Told when something else may lie under the finger: a page, an overlay or a covering notice has come up, or has gone
 * and shows what lay under it, or a list has moved.
 */
export const screenChanged = (): void => {
  hasScreenChanged = true;
  changedAt = performance.now();
};

/**
 * Told when a press was in vain and all is as before. Its user may try again at once, but the second half of the same
 * double tap is no second try: nobody has read yet what went wrong.
 */
export const pressFailed = (): void => {
  hasScreenChanged = true;
};

/** Both halves of a double tap count as one. */
export const countTaps = (): number => tapCount;

/** Whether the last tap was a double one. */
export const isDoubleTap = (): boolean => isDoubled;

/**
 * Whether the last tap hit again the spot of the one before, where something else has just come up. Such a tap may
 * open and close things, but must not do what nobody can take back.
 */
export const isBlindTap = (): boolean => isBlind && performance.now() - heardAt < BEGIN_MS;

let waiting: (() => void) | null = null;

/** Does something after so many milliseconds, or sooner if the user taps again: that tap may count on it. */
export const doBeforeNextTap = (work: () => void, ms: number): void => {
  waiting?.();
  const finish = () => {
    if (waiting !== finish) return;
    waiting = null;
    work();
  };
  waiting = finish;
  setTimeout(finish, ms);
};

const isSameSpot = (tap: Tap) =>
  lastTap !== null && Math.hypot(tap.x - lastTap.x, tap.y - lastTap.y) < ECHO_DISTANCE;

const isSoon = (tap: Tap) => lastTap !== null && tap.time - lastTap.time < ECHO_MS;

/**
 * The second half of a double tap, landing on whatever the first half opened: on a construction site a
 * gloved thumb often taps twice, and must not press a button that the user has not seen yet.
 */
export const isTapEcho = (tap: Tap): boolean => {
  waiting?.();
  const isRepeated = isSameSpot(tap);
  const isSecond = isRepeated && isSoon(tap) && !(hasScreenChanged && tap.isSingle);
  lastTap = tap;
  isDoubled = isSecond;
  if (isSecond && hasScreenChanged) return true;
  // Not for an echo, which nobody hears: what the tap before it means may be about to begin.
  heardAt = performance.now();
  // What came up before the last tap was seen by it, unless that one was blind too.
  isBlind = isRepeated && !tap.isAimed && (hasScreenChanged || isBlind) && heardAt - changedAt < BLIND_MS;
  if (isSecond) return false;
  tapCount += 1;
  hasScreenChanged = false;
  return false;
};
