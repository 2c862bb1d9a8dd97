import type { Navigation } from '@/core/Navigation';
import { leaveForm } from '@/forms/LeaveGuard';
import { Toast } from '@/framework/Toast';

/** Closes the page of a change that has been made, and says so. */
export const leaveWith = (navigation: Navigation, success: string) => (): void => {
  Toast.success(success, 2);
  leaveForm(navigation);
};
