let isLocked = false;
let unlock: ReturnType<typeof setTimeout> | undefined;

/** Keeps a double tap from acting twice. One lock serves the whole app; a refused call answers null. */
export const callOnceInInterval = <Result>(action: () => Result, interval = 600): Result | null => {
  if (isLocked) return null;
  isLocked = true;
  clearTimeout(unlock);
  unlock = setTimeout(() => {
    isLocked = false;
  }, interval);
  return action();
};
