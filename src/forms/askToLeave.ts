import { ActionModal } from '@/ui/overlays/ActionModal';

/** Before something that was put in goes unsaved. */
export const askToLeave = (onConfirm: () => void, answer = '不保存'): void =>
  ActionModal.alertConfirm(
    '是否确认退出当前页面？',
    '您还未保存当前数据！',
    { text: '取消' },
    { text: answer, onPress: onConfirm },
  );
