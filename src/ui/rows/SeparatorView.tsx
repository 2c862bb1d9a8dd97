/*
 * Draws a hairline across the full width or indented by the page margin, or draws nothing.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

export type Separator = 'none' | 'full' | 'indent';

interface Props {
  type?: Separator;
  /**
   * Reaches the line itself in both visible types, unlike `containerStyle`, which a full line
   * ignores.
   */
  lineStyle?: StyleProp<ViewStyle>;
  /** For the white strip on which an indented line stands. */
  containerStyle?: StyleProp<ViewStyle>;
}

export const SeparatorView = ({ type = 'full', lineStyle, containerStyle }: Props) => {
  if (type === 'full') return <View style={[styles.line, lineStyle]} />;
  if (type !== 'indent') return null;
  // The strip paints the card colour beside the line, so the ground behind doesn't show through in
  // the indent.
  return (
    <View style={[styles.strip, containerStyle]}>
      <View style={[styles.line, lineStyle]} />
    </View>
  );
};

const styles = StyleSheet.create({
  line: { height: StyleSheet.hairlineWidth, backgroundColor: AppTheme.lineColor },
  strip: { paddingLeft: AppTheme.pageMargin, backgroundColor: AppTheme.cardColor },
});
