import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { platform } from '@/platform/platform';

const LONGEST = 255;
/** Less than this is a bar of the system, not a keyboard. */
const LOWEST_KEYBOARD = 10;

interface State {
  show: boolean;
  keyboardHeight: number;
  left: number;
}

/** Counts the characters left for a description, above the keyboard. The form tells it what happens. */
export class DescriptionInput extends Component<object, State> {
  state: State = { show: false, keyboardHeight: 0, left: LONGEST };

  keyboardChange(height: number, show: boolean, text = ''): void {
    this.setState({
      show: show && height > LOWEST_KEYBOARD,
      keyboardHeight: height,
      left: LONGEST - text.length,
    });
  }

  onContentChange(text = ''): void {
    this.setState({ left: LONGEST - text.length });
  }

  render() {
    const { show, keyboardHeight, left } = this.state;
    if (!show) return null;
    // Elsewhere the page itself ends where the keyboard begins.
    const bottom = platform.os === 'ios' ? keyboardHeight : 0;
    return (
      <View style={[styles.bar, { bottom }]}>
        <Text style={styles.title}>现场情况描述</Text>
        <Text style={styles.left}>
          {left}
          <Text style={styles.total}>/{LONGEST}</Text>
        </Text>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    minHeight: 36,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
    backgroundColor: AppTheme.cardColor,
  },
  title: { fontSize: 14, color: AppTheme.thirdTextColor },
  left: { fontSize: 14, color: AppTheme.todoColor },
  total: { color: AppTheme.labelTextActionColor },
});
