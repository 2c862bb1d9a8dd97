import { Component } from 'react';
import { StyleSheet, Text, TextInput, type TextInputProps, type TextStyle, View } from 'react-native';

export interface ColoredRun {
  text: string;
  color?: string;
}

export interface ColoredTextInputProps extends Omit<TextInputProps, 'value' | 'style'> {
  /** The text, in pieces. */
  runs: ColoredRun[];
  /** With the color of the runs that have none. */
  style: TextStyle;
}

/**
 * A browser's text field has one color. So its own text is invisible, and the colored one lies beneath it: both
 * break their lines alike.
 */
export class ColoredTextInput extends Component<ColoredTextInputProps, { scrolled: number }> {
  state = { scrolled: 0 };

  private follow = ({ target }: { target: unknown }) =>
    this.setState({ scrolled: (target as HTMLTextAreaElement).scrollTop });

  render() {
    const { runs, style, ...props } = this.props;
    return (
      <View style={styles.box}>
        <Text aria-hidden style={[style, styles.colored, { top: -this.state.scrolled }]}>
          {runs.map(({ text, color }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: runs have nothing but their order.
            <Text key={index} style={{ color }}>
              {text}
            </Text>
          ))}
        </Text>
        <TextInput
          {...props}
          value={runs.map(({ text }) => text).join('')}
          style={[style, styles.input, { caretColor: style.color } as TextStyle]}
          onScroll={this.follow}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  box: { flex: 1, overflow: 'hidden' },
  colored: { position: 'absolute', left: 0, right: 0 },
  input: { flex: 1, color: 'transparent', outlineWidth: 0 },
});
