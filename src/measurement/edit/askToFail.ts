import { ActionModal } from '@/ui/overlays/ActionModal';

/** A bill that has failed ends there unless somebody has to rectify it, and that cannot be changed later. */
export const askToFail = (setUpRectification: () => void, submit: () => void): void =>
  ActionModal.alertConfirm(
    '单据不合格，还未设置整改信息',
    '直接提交后不再整改。',
    { text: '设置整改', onPress: setUpRectification },
    { text: '直接提交', onPress: submit },
  );
