/*
 * Colors the text by nesting one Text per run inside the native field; a run without a color takes
 * that of the style.
 */
import { Text, TextInput } from 'react-native';
import type { ColoredTextInputProps } from './ColoredTextInput';

export const ColoredTextInput = ({ runs, style, ...props }: ColoredTextInputProps) => (
  <TextInput {...props} style={[style, { flex: 1 }]}>
    {runs.map(({ text, color }, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: runs have nothing but their order.
      <Text key={index} style={{ color: color ?? style.color }}>
        {text}
      </Text>
    ))}
  </TextInput>
);
