/*
 * Draws a frame around a `PlainInput`, with an optional icon before it and an optional element
 * after it. The text belongs to the owner, who passes `value` and `onChangeText`; the state here
 * is just the focus, which colours frame and icon. Typing and the return key both reach
 * `onChangeText`.
 */
import { Component, createRef, type ReactNode } from 'react';
import {
  type StyleProp,
  StyleSheet,
  type TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon, type IconName } from '../icons/icons';
import { PlainInput } from './PlainInput';

/**
 * `style` is left out of the text field's props and declared anew, because here it styles the
 * frame; `inputStyle` styles the text.
 */
export interface InputProps extends Omit<TextInputProps, 'style'> {
  icon?: IconName;
  /** Stands at the end of the field. */
  end?: ReactNode;
  style?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
}

/** A framed field for one line. The return key reaches `onChangeText` as a line break after the text. */
export class TextInputNormal extends Component<InputProps, { hasFocus: boolean }> {
  state = { hasFocus: false };
  private input = createRef<TextInput>();

  focus() {
    this.input.current?.focus();
  }

  render() {
    // The rest is spread after defaults such as `autoCapitalize`, which an owner can thus change,
    // but before the handlers. Return after "abc" gives the owner "abc\n" straight from the event,
    // past the `format` and limit of `PlainInput`.
    const { icon, end, style, inputStyle, onFocus, onBlur, onChangeText, ...props } = this.props;
    const { hasFocus } = this.state;
    return (
      <View style={[styles.box, hasFocus && styles.focused, style]}>
        {icon && <Icon name={icon} size={20} color={hasFocus ? AppTheme.primaryColor : undefined} />}
        <PlainInput
          autoCapitalize="none"
          autoCorrect={false}
          submitBehavior="submit"
          {...props}
          ref={this.input}
          style={[styles.input, inputStyle]}
          onChangeText={onChangeText}
          onSubmitEditing={event => onChangeText?.(`${event.nativeEvent.text}\n`)}
          onFocus={event => {
            // The frame needs this event itself, so the owner's handler has to be called from here
            // to hear of it.
            this.setState({ hasFocus: true });
            onFocus?.(event);
          }}
          onBlur={event => {
            this.setState({ hasFocus: false });
            onBlur?.(event);
          }}
        />
        {end}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  box: {
    minHeight: 50,
    paddingLeft: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    borderWidth: 1,
    borderColor: '#DDE2E9',
    borderRadius: AppTheme.buttonRadius,
    backgroundColor: AppTheme.cardColor,
  },
  focused: { borderColor: AppTheme.primaryColor, boxShadow: '0px 0px 0px 3px rgba(31,111,235,0.12)' },
  input: {
    flex: 1,
    alignSelf: 'stretch',
    paddingRight: 12,
  },
});
