/*
 * Asks before unsaved input is lost; only the exit button runs leave.
 */
import { ActionModal } from '@/ui/overlays/ActionModal';

export const confirmLeave = (leave: () => void): void =>
  ActionModal.alertConfirm(
    '是否确认退出当前页面？',
    '您还未保存当前数据！',
    { text: '取消' },
    { text: '退出', onPress: leave },
  );
