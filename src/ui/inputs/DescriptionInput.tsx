/*
 * Shows a bar with the characters left out of 255, but observes neither keyboard nor text itself.
 * The form calls `keyboardChange` and `onContentChange` on the instance, and both write the state
 * from which `render` builds the bar or nothing.
 */
import { Component } from 'react';
import { StyleSheet, Text } from 'react-native';
import { AppTheme, readable } from '@/framework/AppTheme';
import { OnKeyboard } from '@/platform/keyboard';

/**
 * Nothing here cuts the text: with 260 characters the bar shows -5.
 */
const LONGEST = 255;
/** Less than this is a bar of the system, not a keyboard. */
const LOWEST_KEYBOARD = 10;

interface State {
  show: boolean;
  left: number;
}

/** Counts the characters left for a description, above the keyboard. The form tells it what happens. */
export class DescriptionInput extends Component<object, State> {
  state: State = { show: false, left: LONGEST };

  keyboardChange(height: number, show: boolean, text = ''): void {
    // The text has to come along, or the count goes back to 255 whatever the field holds. A height
    // of exactly 10 still hides the bar.
    this.setState({ show: show && height > LOWEST_KEYBOARD, left: LONGEST - text.length });
  }

  onContentChange(text = ''): void {
    // `show` stays as it is, so a change never opens the bar. `length` counts UTF-16 units: many
    // an emoji takes two.
    this.setState({ left: LONGEST - text.length });
  }

  render() {
    const { show, left } = this.state;
    if (!show) return null;
    return (
      <OnKeyboard style={styles.bar}>
        <Text style={styles.title}>现场情况描述</Text>
        <Text style={styles.left}>
          {left}
          <Text style={styles.total}>/{LONGEST}</Text>
        </Text>
      </OnKeyboard>
    );
  }
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    bottom: 0,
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
  left: { fontSize: 14, color: readable(AppTheme.todoColor) },
  total: { color: AppTheme.labelTextActionColor },
});
