import { ActionModal } from '@/ui/overlays/ActionModal';

/** Before what was chosen for a new bill goes. */
export const askToGiveUp = (onConfirm: () => void): void =>
  ActionModal.alertConfirm(
    '是否放弃新建单据？',
    '',
    { text: '再想想' },
    { text: '放弃新建', onPress: onConfirm },
  );
