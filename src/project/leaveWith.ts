import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';

/** Closes the page of a change that has been made, and says so. */
export const leaveWith = (navigation: Navigation, success: string) => (): void => {
  Toast.info(success, 2);
  storage.goBack(navigation);
};
