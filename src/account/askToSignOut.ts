import { storage } from '@/core/storage';
import { clearCookies } from '@/platform/cookies';
import { MessageTask } from '@/services/messages';
import { FileTask } from '@/services/transfer/FileTask';
import { ActionModal } from '@/ui/overlays/ActionModal';

const leave = () => {
  FileTask.clearInstance();
  MessageTask.clearInstance();
  clearCookies();
  storage.logout();
  storage.gotoLogin();
};

export const askToSignOut = (): void =>
  ActionModal.alertConfirm(
    '是否退出登录？',
    '未提交的单据保留在本机，下次登录后可继续处理。',
    {},
    { text: '退出登录', onPress: leave },
  );
