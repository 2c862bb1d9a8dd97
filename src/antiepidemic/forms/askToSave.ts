import { ActionModal } from '@/ui/overlays/ActionModal';

/** What is saved stays: no page changes or deletes it. */
export const askToSave = (onConfirm: () => void): void =>
  ActionModal.alertConfirm('是否确定保存？', '保存后将无法删除', {}, { onPress: onConfirm });
