import { ActionModal } from '@/ui/overlays/ActionModal';

/** Before a bill goes for good. */
export const askToDelete = (onConfirm: () => void): void =>
  ActionModal.alertConfirm(
    '是否确认删除？',
    '删除当前数据后，数据不可恢复哦！',
    { text: '取消' },
    { text: '删除', onPress: onConfirm },
  );
