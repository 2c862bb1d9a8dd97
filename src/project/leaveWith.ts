import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { leaveForm } from '@/forms/LeaveGuard';
import { Toast } from '@/framework/Toast';

/** Closes the page of a change that has been made, and says so. */
export const leaveWith = (navigation: Navigation, success: string) => (): void => {
  Toast.success(success, 2);
  leaveForm(navigation);
};

/** Leads from a form that is done to the next page, unless its user reads something else by now. */
export const leaveFor = (navigation: Navigation, page: RouteName, params: object): void => {
  if (navigation.isFocused()) storage.replaceNext(navigation, page, { ...params });
  else leaveForm(navigation);
};
