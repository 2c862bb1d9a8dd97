import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { requireNetwork } from '@/services/requireNetwork';
import type { Write } from './write';

interface Form {
  navigation: Navigation;
  /** Uploads the photos and sends what was filled in. */
  send(): Promise<unknown>;
  success?: string;
  failure: string;
}

/** Sends a form that only the server can take, and leaves it unless the user was taken elsewhere meanwhile. */
export const sendForm = (write: Write, { navigation, send, success, failure }: Form): void =>
  write({
    notice: '提交中...',
    failure,
    send: async () => {
      await requireNetwork();
      await send();
    },
    onDone: () => {
      if (success) Toast.success(success, 2);
      if (navigation.isFocused()) storage.pop(navigation, 1);
    },
  });
