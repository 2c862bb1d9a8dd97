import { Component, type Ref } from 'react';
import { StyleSheet, TextInput, type TextInputProps } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { platform } from '@/platform/platform';

interface Props extends TextInputProps {
  ref?: Ref<TextInput>;
  /** Brings what was typed or pasted into its form, before the limit counts. */
  format?(typed: string): string;
}

/**
 * iPhones count the letters of a pinyin that is still being written, too, and keep its last character out. So their field
 * takes more until it is left. Its owner gets no more than the limit.
 */
class PinyinInput extends Component<TextInputProps & { input?: Ref<TextInput> }, { typed?: string }> {
  state: { typed?: string } = {};

  /** What is too much goes from where it was written: the end of the text stays. */
  private limit = (text: string) => {
    const { maxLength = text.length, value = '' } = this.props;
    if (text.length <= maxLength) return text;
    let end = text.length;
    while (end > 0 && value.endsWith(text.slice(end - 1))) end -= 1;
    return text.slice(0, maxLength - text.length + end) + text.slice(end);
  };

  private change = (typed: string) => {
    this.setState({ typed });
    this.props.onChangeText?.(this.limit(typed));
  };

  render() {
    const { input, maxLength: _maxLength, value, onBlur, ...props } = this.props;
    const { typed } = this.state;
    return (
      <TextInput
        {...props}
        ref={input}
        value={typed !== undefined && this.limit(typed) === value ? typed : value}
        onChangeText={this.change}
        onBlur={event => {
          this.setState({ typed: undefined });
          onBlur?.(event);
        }}
      />
    );
  }
}

/** Phones let a field of several lines grow with its text by themselves; a browser has to be told. */
export const growing = { fieldSizing: 'content' } as object;

/** A text to type, without a frame: what is around it has one. */
export const PlainInput = ({ ref, style, format, maxLength, onChangeText, ...props }: Props) => {
  // Android would cut a longer text that is there already, and tell nobody.
  const longest = maxLength && Math.max(maxLength, props.value?.length ?? 0);
  const input = {
    placeholderTextColor: AppTheme.placeholderColor,
    ...props,
    style: [styles.input, style],
  };
  if (format) {
    const change = (typed: string) => {
      const text = format(typed);
      // Half of a number would pass for another one.
      if (!longest || text.length <= longest) onChangeText?.(text);
    };
    return <TextInput {...input} ref={ref} onChangeText={change} />;
  }
  const limited = { ...input, maxLength: longest, onChangeText };
  return longest && platform.os === 'ios' ? (
    <PinyinInput {...limited} input={ref} />
  ) : (
    <TextInput {...limited} ref={ref} />
  );
};

const styles = StyleSheet.create({
  input: {
    minWidth: 0,
    paddingVertical: 0,
    fontSize: 16,
    color: AppTheme.textColor,
    outlineWidth: 0,
  },
});
