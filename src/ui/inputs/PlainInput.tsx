import type { Ref } from 'react';
import { StyleSheet, TextInput, type TextInputProps } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props extends TextInputProps {
  ref?: Ref<TextInput>;
}

/** A text to type, without a frame: what is around it has one. */
export const PlainInput = ({ style, ...input }: Props) => (
  <TextInput placeholderTextColor={AppTheme.placeholderColor} {...input} style={[styles.input, style]} />
);

const styles = StyleSheet.create({
  input: {
    minWidth: 0,
    paddingVertical: 0,
    fontSize: 16,
    color: AppTheme.textColor,
    outlineWidth: 0,
  },
});
