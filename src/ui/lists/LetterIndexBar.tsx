/*
 * Turns a touch or a slide along a column of letters at the right edge into calls of `onLetter`.
 * `begin` clears the remembered letter and hands over to `follow`, which also takes every move and
 * finds the letter from the height of the finger. The owner hears of a letter when it changes, not
 * with each move.
 */
import { Component } from 'react';
import { type GestureResponderEvent, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  letters: string[];
  onLetter(letter: string): void;
}

const LETTER_HEIGHT = 22;

/** Letters to touch or to slide over. */
export class LetterIndexBar extends Component<Props> {
  private current = '';

  private follow = ({ nativeEvent }: GestureResponderEvent) => {
    const { letters, onLetter } = this.props;
    // A touch at 50 gives 50 / 22, rounded down to 2: the third letter. Above or below the bar
    // there is no entry, and the touch is ignored.
    const letter = letters[Math.floor(nativeEvent.locationY / LETTER_HEIGHT)];
    if (!letter || letter === this.current) return;
    this.current = letter;
    onLetter(letter);
  };

  private begin = (event: GestureResponderEvent) => {
    // Otherwise a second tap on the same letter would not be reported.
    this.current = '';
    this.follow(event);
  };

  render() {
    return (
      <View style={styles.place}>
        <View
          style={styles.bar}
          accessibilityLabel="字母索引"
          onStartShouldSetResponder={() => true}
          onResponderGrant={this.begin}
          onResponderMove={this.follow}
        >
          {this.props.letters.map(letter => (
            <Text key={letter} style={styles.letter}>
              {letter}
            </Text>
          ))}
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    top: 30,
    right: 0,
    bottom: 61,
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
  bar: { width: 28 },
  // Touches must be measured from the top of the bar, not of a letter.
  letter: {
    height: LETTER_HEIGHT,
    fontSize: 12,
    lineHeight: LETTER_HEIGHT,
    textAlign: 'center',
    color: AppTheme.primaryColor,
    pointerEvents: 'none',
  },
});
