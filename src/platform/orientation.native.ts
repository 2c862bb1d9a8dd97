import * as ScreenOrientation from 'expo-screen-orientation';
import type { Orientation } from './orientation';

const lock = (to: ScreenOrientation.OrientationLock) => () => {
  // A tablet may refuse a lock; the page is usable in either position.
  ScreenOrientation.lockAsync(to).catch(() => undefined);
};

export const orientation: Orientation = {
  lockToPortrait: lock(ScreenOrientation.OrientationLock.PORTRAIT_UP),
  lockToLandscape: lock(ScreenOrientation.OrientationLock.LANDSCAPE),
  unlockAllOrientations: lock(ScreenOrientation.OrientationLock.DEFAULT),
};
