/*
 * Shows a titled one-line field that keeps its text in its own state, tells the owner of changes
 * and offers a button to empty it. `content` is read once, when the component is created; a later
 * value isn't shown unless the component is mounted anew, for instance with another `key`. Focus,
 * typing and blur decide together whether the button is there, and one timer, shared by focus,
 * blur and unmounting, delays its going.
 */
import { Component, createRef, type ReactNode } from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  type TextInput,
  type TextInputProps,
  type TextStyle,
  View,
} from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { IconButton } from '../buttons/IconButton';
import { PlainInput } from './PlainInput';

export interface ClearableInputProps
  extends Pick<TextInputProps, 'onFocus' | 'onBlur' | 'keyboardType' | 'placeholder' | 'maxLength'> {
  /** The text at first; from then on the field keeps what is typed. */
  content?: string | number | null;
  leftTitle?: ReactNode;
  leftTitleColor?: string;
  titleWidth?: number;
  inputStyle?: StyleProp<TextStyle>;
  onChangeText?(text: string): void;
  /** Takes the place of `onChangeText` when the field is cleared. */
  onClear?(): void;
}

interface Props extends ClearableInputProps {
  format?(typed: string): string;
  /** The button to clear comes with the focus, not only with the next change. */
  clearsOnFocus?: boolean;
}

/** A tap on the button takes the focus first; it must still be there when the finger lifts. */
const HIDE_DELAY_MS = 200;

/** A row with a title, a field for one line and a button that empties it. */
export class ClearableInput extends Component<Props, { text: string; canClear: boolean }> {
  /**
   * `String` lets a number such as 0 show as "0", while null and undefined become an empty text.
   * The button starts hidden even over a text.
   */
  state = { text: String(this.props.content ?? ''), canClear: false };
  private input = createRef<TextInput>();
  private hide: ReturnType<typeof setTimeout> | undefined;

  componentWillUnmount() {
    // A blur just before unmounting would otherwise still call `setState` on a component that is
    // gone.
    clearTimeout(this.hide);
  }

  private onChangeText = (text: string) => {
    // The text has passed through `PlainInput`: with `format` it comes formatted, and one over
    // `maxLength` then doesn't come at all, so the state keeps the former text.
    this.setState({ text, canClear: text !== '' });
    this.props.onChangeText?.(text);
  };

  private onFocus: TextInputProps['onFocus'] = event => {
    // Coming back within 200 ms cancels the pending hide, which would otherwise take the button
    // from a field in use.
    clearTimeout(this.hide);
    // Without `clearsOnFocus` the focus hides the button even over a text; the next change that
    // leaves some text brings it back.
    this.setState(({ text }) => ({ canClear: !!this.props.clearsOnFocus && text !== '' }));
    this.props.onFocus?.(event);
  };

  private onBlur: TextInputProps['onBlur'] = event => {
    this.hide = setTimeout(() => this.setState({ canClear: false }), HIDE_DELAY_MS);
    this.props.onBlur?.(event);
  };

  private clear = () => {
    const { onClear, onChangeText } = this.props;
    this.setState({ text: '', canClear: false });
    // The text is emptied before the focus returns, so that `onFocus` finds "" and keeps the
    // button hidden even with `clearsOnFocus`.
    this.input.current?.focus();
    // A value set from code raises no `onChangeText` in React Native, so the owner has to be told
    // here, by one callback or the other.
    if (onClear) onClear();
    else onChangeText?.('');
  };

  render() {
    const { leftTitle, leftTitleColor, titleWidth = 85, inputStyle, keyboardType } = this.props;
    const { text, canClear } = this.state;
    return (
      <View style={styles.row}>
        {!!leftTitle && (
          <Text
            style={[styles.title, { minWidth: titleWidth }, !!leftTitleColor && { color: leftTitleColor }]}
          >
            {leftTitle}
          </Text>
        )}
        <PlainInput
          ref={this.input}
          style={[styles.input, inputStyle]}
          value={text}
          keyboardType={keyboardType}
          placeholder={this.props.placeholder}
          maxLength={this.props.maxLength}
          format={this.props.format}
          accessibilityLabel={typeof leftTitle === 'string' ? leftTitle : undefined}
          returnKeyType="next"
          autoCorrect={false}
          autoCapitalize="none"
          onChangeText={this.onChangeText}
          onFocus={this.onFocus}
          onBlur={this.onBlur}
        />
        {canClear && (
          <IconButton
            icon="icon_login_password_delete"
            size={20}
            label="清空"
            style={styles.clear}
            onPress={this.clear}
          />
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: {
    minHeight: AppTheme.rowHeight,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    backgroundColor: AppTheme.cardColor,
  },
  title: { fontSize: 16, color: AppTheme.textColor },
  input: {
    flex: 1,
    alignSelf: 'stretch',
    color: AppTheme.secondTextColor,
  },
  clear: { marginRight: -AppTheme.pageMargin },
});
