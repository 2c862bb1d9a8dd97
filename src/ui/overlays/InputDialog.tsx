/*
 * Holds the text while it is being typed and gives it to the pressed button's action. Buttons and
 * the keyboard's submit key both end in `press`, which drops presses that come too late or lack a
 * text, closes the dialog and then runs the action. The dialog cannot hide itself; it relies on
 * the `close` it was given.
 */
import { Component } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import { AppTheme, readable, tint } from '@/framework/AppTheme';
import { PlainInput } from '../inputs/PlainInput';
import { DialogBox } from './DialogBox';

export interface InputButton {
  text?: string;
  style?: StyleProp<TextStyle>;
  /** Gets the text as typed; a button that has this ignores presses while the text is blank. */
  onPress?(text: string): void;
}

interface Props {
  title: string;
  message: string;
  cancel: InputButton;
  confirm: InputButton;
  defaultValue: string;
  /**
   * Anything but '' colours the field and fills the line below it. As a prop it stays while the
   * user types.
   */
  errorText: string;
  close(): void;
}

export class InputDialog extends Component<Props, { text: string }> {
  state = { text: this.props.defaultValue };

  /**
   * A plain field rather than state, because it has to hold at once: a second tap, or the submit
   * key right after the button, may arrive before the dialog is gone.
   */
  private isClosed = false;

  /** Without a text there is nothing to act on. */
  private isWaiting({ onPress }: InputButton): boolean {
    // Spaces alone count as blank. A button without `onPress`, such as the default cancel, does
    // not wait and can close an empty dialog.
    return !!onPress && this.state.text.trim() === '';
  }

  private press = (button: InputButton) => {
    if (this.isClosed || this.isWaiting(button)) return;
    this.isClosed = true;
    // Closed first: the action may ask again, and its dialog has to stay.
    this.props.close();
    // Passed on untrimmed: ' A ' arrives with its spaces, though the blank check ignores them.
    button.onPress?.(this.state.text);
  };

  /**
   * While the text is blank, the confirm button is drawn in the cancel button's style to look
   * inactive. The copy keeps its `onPress`, so `press` still recognises it as waiting.
   */
  render() {
    const { title, message, cancel, confirm, errorText } = this.props;
    const { text } = this.state;
    return (
      <DialogBox
        title={title}
        isCentred={!message}
        buttons={[cancel, this.isWaiting(confirm) ? { ...confirm, style: cancel.style } : confirm]}
        onPress={this.press}
      >
        {!!message && <Text style={styles.message}>{message}</Text>}
        <PlainInput
          autoFocus
          value={text}
          maxLength={255}
          accessibilityLabel={title}
          style={[styles.input, errorText !== '' && styles.wrong]}
          onChangeText={changed => this.setState({ text: changed })}
          onSubmitEditing={() => this.press(confirm)}
        />
        <Text style={styles.error}>{errorText}</Text>
      </DialogBox>
    );
  }
}

const styles = StyleSheet.create({
  message: { fontSize: 15, lineHeight: 23, color: AppTheme.secondTextColor },
  input: {
    height: AppTheme.touchSize,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: '#DDE2E9',
    borderRadius: AppTheme.buttonRadius,
  },
  wrong: {
    color: readable(AppTheme.todoColor),
    borderColor: AppTheme.todoColor,
    backgroundColor: tint(AppTheme.todoColor),
  },
  error: { minHeight: 18, fontSize: 13, lineHeight: 18, color: readable(AppTheme.todoColor) },
});
