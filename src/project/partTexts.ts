import { ActionModal } from '@/ui/overlays/ActionModal';

/** Before a part of the project goes for good. */
export const confirmDelete = (title: string, onPress: () => void): void =>
  ActionModal.alertConfirm(
    title,
    '信息删除后将不可恢复，确定删除吗？',
    { text: '取消' },
    { text: '删除', onPress },
  );

const noNetwork = '暂无网络，请稍后重试';
export const NOT_SAVED = { failure: '保存失败', noNetwork };
export const NOT_DELETED = { failure: '删除失败', noNetwork };
export const INCOMPLETE = '请编辑必填项字段，再保存';
