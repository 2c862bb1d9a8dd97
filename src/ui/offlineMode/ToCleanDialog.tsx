/*
 * Opens a confirmation with two buttons and calls `onClean` only for the second; cancelling just
 * closes it. The key of the open dialog is held in the module, and a new `show` replaces the
 * dialog before it.
 */
import { StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { DialogBox } from '../overlays/DialogBox';

let openDialog: OverlayKey | null = null;

/** Asks before the cached offline data is wiped. */
export const ToCleanDialog = {
  show(onClean?: () => void): void {
    ToCleanDialog.hide();
    const buttons = [
      { text: '取消', style: { color: AppTheme.thirdTextColor }, act: undefined },
      { text: '清除', style: { color: AppTheme.labelTextActionColor }, act: onClean },
    ];
    const press = ({ act }: (typeof buttons)[number]) => {
      // Closed before the action runs, so that a dialog which `onClean` opens through `show` is
      // not hidden right away.
      ToCleanDialog.hide();
      act?.();
    };
    openDialog = overlay.show(
      <DialogBox buttons={buttons} onPress={press}>
        <Text style={styles.text}>此操作将删除您已缓存的离线应用相关数据，确定清除吗？</Text>
      </DialogBox>,
    );
  },
  hide(): void {
    overlay.hide(openDialog);
    openDialog = null;
  },
};

const styles = StyleSheet.create({ text: { fontSize: 16, lineHeight: 25, color: AppTheme.textColor } });
