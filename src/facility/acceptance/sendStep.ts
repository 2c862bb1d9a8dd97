import type { Write } from '@/bills/write';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { requireNetwork } from '@/services/requireNetwork';

interface Step {
  navigation: Navigation;
  /** Uploads the photos and sends the step. */
  send(): Promise<unknown>;
  failure: string;
}

/** Sends one step of a bill, and leaves its form unless the user was taken elsewhere meanwhile. */
export const sendStep = (write: Write, { navigation, send, failure }: Step): void =>
  write({
    notice: '提交中...',
    failure,
    send: async () => {
      await requireNetwork();
      await send();
    },
    onDone: () => {
      if (navigation.isFocused()) storage.pop(navigation, 1);
    },
  });
