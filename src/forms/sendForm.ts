import type { Navigation } from '@/core/Navigation';
import { Toast } from '@/framework/Toast';
import { requireNetwork } from '@/services/requireNetwork';
import { leaveForm } from './LeaveGuard';
import type { Write } from './write';

interface Form {
  navigation: Navigation;
  /** Uploads the photos and sends what was filled in, as a new record by an `Attempt`. */
  send(): Promise<unknown>;
  success?: string;
  failure: string;
}

/** Sends a form that only the server can take, and closes it. */
export const sendForm = (write: Write, { navigation, send, success, failure }: Form): void =>
  write({
    notice: '提交中...',
    failure,
    send: async () => {
      await requireNetwork();
      return send();
    },
    onDone: () => {
      if (success) Toast.success(success, 2);
      leaveForm(navigation);
    },
  });
