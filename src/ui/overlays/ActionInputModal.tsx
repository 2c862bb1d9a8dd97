/*
 * Puts an InputDialog over the page and keeps the key of the open one in `openDialog`, so a new
 * question can take the place of the old. The dialog gets `close` as a prop and calls it itself
 * when a press counts, before it runs the button's action.
 */
import { StyleSheet } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { AboveKeyboard } from '@/platform/keyboard';
import { type InputButton, InputDialog } from './InputDialog';

let openDialog: OverlayKey | null = null;

/** Asks for one line of text; one at a time. */
export const ActionInputModal = {
  showConfirm(
    title: string,
    message = '',
    cancel: InputButton = {},
    confirm: InputButton = {},
    defaultValue = '',
    errorText = '',
  ): void {
    // Has to come before `openDialog` is overwritten below; otherwise the key of the earlier
    // dialog would be lost and nothing here could hide it.
    ActionInputModal.close();
    // The caller's button is spread last: a bare `text` keeps the default colour, while a `style`
    // replaces the default style as a whole.
    const dialog = (
      <InputDialog
        title={title}
        message={message}
        cancel={{ text: '取消', style: { color: AppTheme.thirdTextColor }, ...cancel }}
        confirm={{ text: '确定', style: { color: AppTheme.labelTextActionColor }, ...confirm }}
        defaultValue={defaultValue}
        errorText={errorText}
        close={ActionInputModal.close}
      />
    );
    openDialog = overlay.show(<AboveKeyboard style={styles.place}>{dialog}</AboveKeyboard>, {
      modal: true,
      place: 'fill',
    });
  },
  close(): void {
    overlay.hide(openDialog);
    openDialog = null;
  },
};

const styles = StyleSheet.create({
  place: { flex: 1, padding: 20, justifyContent: 'center', alignItems: 'center' },
});
