import type { Write } from '@/bills/write';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { requireNetwork } from '@/services/requireNetwork';
import { ActionModal } from '@/ui/ActionModal';

interface NewRecord {
  navigation: Navigation;
  send(): Promise<unknown>;
  success: string;
  failure: string;
}

/** Sends a record and leaves its form, unless the user was taken elsewhere meanwhile. */
export const saveRecord = (write: Write, { navigation, send, success, failure }: NewRecord): void =>
  write({
    notice: '提交中...',
    failure,
    send: async () => {
      await requireNetwork();
      await send();
    },
    onDone: () => {
      Toast.success(success, 2);
      if (navigation.isFocused()) storage.pop(navigation, 1);
    },
  });

/** What is saved stays: no page changes or deletes it. */
export const askToSave = (onConfirm: () => void): void =>
  ActionModal.alertConfirm('是否确定保存？', '保存后将无法删除', {}, { onPress: onConfirm });
