/*
 * Shows an alert with three buttons before a page with unsaved data is left; cancelling has no
 * handler, so neither `onLeave` nor `onSave` runs then.
 */
import { AppTheme } from '@/framework/AppTheme';
import { ActionModal } from '@/ui/overlays/ActionModal';

interface Ways {
  onLeave(): void;
  onSave(): void;
}

/** Before changes of a record go unsaved. */
export const askToSave = ({ onLeave, onSave }: Ways): void =>
  ActionModal.alert('是否确认退出当前页面？', '您还未保存当前数据！', [
    { text: '取消', style: { color: '#5b5b5b' } },
    { text: '不保存', style: { color: '#e75452' }, onPress: onLeave },
    { text: '保存', style: { color: AppTheme.labelTextActionColor }, onPress: onSave },
  ]);
