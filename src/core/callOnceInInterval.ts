let isLocked = false;
let unlock: ReturnType<typeof setTimeout> | undefined;

/** Whoever has gone back to another page is not in the middle of a double tap. */
export const endInterval = (): void => {
  clearTimeout(unlock);
  isLocked = false;
};

/** Keeps a double tap from acting twice. One lock serves the whole app; a refused call answers null. */
export const callOnceInInterval = <Result>(action: () => Result, interval = 600): Result | null => {
  if (isLocked) return null;
  isLocked = true;
  unlock = setTimeout(endInterval, interval);
  return action();
};
