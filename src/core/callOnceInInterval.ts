import { countTaps, isDoubleTap } from '@/platform/tapEcho';

const INTERVAL_MS = 600;

let isLocked = false;
/** The tap that took the lock. */
let lockedBy = 0;
/** What became of the page that was opened, if one was. */
let page: 'none' | 'moves' | 'rests' = 'none';
let unlock: ReturnType<typeof setTimeout> | undefined;

/** Whoever has gone back to another page is not in the middle of a double tap. */
export const endInterval = (): void => {
  clearTimeout(unlock);
  isLocked = false;
  page = 'none';
};

const lockFor = (interval: number) => {
  clearTimeout(unlock);
  isLocked = true;
  unlock = setTimeout(endInterval, interval);
};

/** Told when a page starts to slide in. Should its rest never be told, the interval ends the wait. */
export const pageMoves = (): void => {
  if (!isLocked) return;
  lockFor(INTERVAL_MS);
  page = 'moves';
};

/** Told when the opened page stands still. */
export const pageRests = (): void => {
  if (page === 'moves') page = 'rests';
};

/** A page that stands still hears another tap, and may go on by itself; the second half of a double tap may not. */
const isRefused = () =>
  isLocked && (page === 'moves' || (countTaps() === lockedBy && (page === 'none' || isDoubleTap())));

/**
 * Keeps a double tap from acting twice: both halves together can do one thing within the interval. One lock serves
 * the whole app; a refused call answers null.
 */
export const callOnceInInterval = <Result>(action: () => Result, interval = INTERVAL_MS): Result | null => {
  if (isRefused()) return null;
  lockedBy = countTaps();
  page = 'none';
  lockFor(interval);
  return action();
};
