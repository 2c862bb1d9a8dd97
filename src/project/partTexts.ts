import { ActionModal } from '@/ui/overlays/ActionModal';

/** Before a part of the project goes for good. */
export const confirmDelete = (title: string, onPress: () => void): void =>
  ActionModal.alertConfirm(
    title,
    '信息删除后将不可恢复，确定删除吗？',
    { text: '取消' },
    { text: '删除', onPress },
  );

export const NO_NETWORK = '暂无网络，请稍后重试';
export const INCOMPLETE = '请编辑必填项字段，再保存';
