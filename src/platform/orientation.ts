export interface Orientation {
  lockToPortrait?(): void;
  lockToLandscape?(): void;
  unlockAllOrientations?(): void;
}

/** A browser window has no orientation to lock. */
export const orientation: Orientation = {};
