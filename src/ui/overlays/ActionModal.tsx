import type { ReactElement } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { type OverlayKey, overlay } from '@/framework/overlay';
import { refuseBlindTap } from '@/framework/refuseBlindTap';
import { hardwareBack } from '@/platform/hardwareBack';
import { DialogBox } from './DialogBox';

interface DialogButton {
  text?: string;
  style?: StyleProp<TextStyle>;
  onPress?(): void;
}

const ACTION_DELAY_MS = 400;
const TIP_DELAY_MS = 100;

let openDialog: OverlayKey | null = null;
let isAnswered = false;

/** The action may open the next dialog or leave the page, so it waits until this one is gone. */
const press = ({ onPress }: DialogButton) => {
  if (!overlay.isShown(openDialog) || (onPress && refuseBlindTap())) return;
  isAnswered = true;
  ActionModal.close();
  if (!onPress) return;
  // The page that the action is about stays until it has begun.
  const release = hardwareBack.onBack(() => true);
  setTimeout(() => {
    release();
    onPress();
  }, ACTION_DELAY_MS);
};

const closeButton = (): DialogButton => ({
  text: '关闭',
  style: { color: AppTheme.labelTextActionColor },
});

/** Notices and questions over the current page, one at a time; a new one replaces the open one. */
export const ActionModal = {
  /** `onDismissed`: the back button, a message or another dialog has closed it without an answer. */
  alert(
    title: string,
    message: string,
    buttons?: DialogButton[],
    vertical = false,
    onDismissed?: () => void,
  ): void {
    ActionModal.showView(ActionModal.buildAlertView(title, message, buttons, vertical), true, onDismissed);
  },
  alertTip(title: string, message: string, button: DialogButton = {}): void {
    const style = { color: AppTheme.labelTextActionColor };
    setTimeout(() => ActionModal.alert(title, message, [{ text: '确定', style, ...button }]), TIP_DELAY_MS);
  },
  alertConfirm(title: string, message: string, cancel: DialogButton = {}, confirm: DialogButton = {}): void {
    ActionModal.alert(title, message, [
      { text: '取消', style: { color: '#000000' }, ...cancel },
      { text: '确定', style: { color: '#E75452' }, ...confirm },
    ]);
  },
  alertView(title: string, view: ReactElement, buttons?: DialogButton[], vertical = false): void {
    ActionModal.showView(ActionModal.buildAlertView(title, '', buttons, vertical, view), true);
  },
  buildAlertView(
    title: string,
    message: string,
    buttons: DialogButton[] = [],
    vertical = false,
    view?: ReactElement,
  ): ReactElement {
    return (
      <DialogBox
        title={title}
        isCentred={vertical || !message}
        isVertical={vertical}
        buttons={buttons.length > 0 ? buttons : [closeButton()]}
        onPress={press}
      >
        {message ? <Text style={[styles.message, vertical && styles.centred]}>{message}</Text> : view}
      </DialogBox>
    );
  },
  showView(element: ReactElement, modal = false, onDismissed?: () => void): void {
    ActionModal.close();
    isAnswered = false;
    openDialog = overlay.show(element, { modal, onClosed: () => isAnswered || onDismissed?.() });
  },
  close(): void {
    overlay.hide(openDialog);
    openDialog = null;
  },
};

const styles = StyleSheet.create({
  message: { fontSize: 15, lineHeight: 23, color: AppTheme.secondTextColor },
  centred: { textAlign: 'center' },
});
