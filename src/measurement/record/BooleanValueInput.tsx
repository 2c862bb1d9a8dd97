/*
 * Draws a titled row with two radio-like choices, '0' and '1', for a point that is judged by
 * choice and not by a number. It keeps no state of its own: the parent's `text` decides which
 * choice is highlighted, and a press only hands the value back through `onChangeText`, so nothing
 * changes on screen until the parent passes new text.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme, readable } from '@/framework/AppTheme';
import { toMeasurementQualifiedColor, toMeasurementQualifiedName } from '@/framework/billStates';

interface Props {
  title: string;
  text: string;
  onChangeText(text: string): void;
}

/** A point that either passes or fails. */
export const BooleanValueInput = ({ title, text, onChangeText }: Props) => (
  <View style={styles.row}>
    <Text style={styles.title}>{title}</Text>
    {['0', '1'].map(value => {
      // '0' is the pass and '1' the failure; the name, the colour and the accessibility label all
      // follow from this.
      const isOk = value === '0';
      // Texts are compared exactly, so an empty `text` leaves both choices unmarked.
      const isChosen = text === value;
      const color = readable(toMeasurementQualifiedColor(isOk));
      const labelColor = { color: isChosen ? '#FFFFFF' : AppTheme.textColor };
      return (
        <Pressable
          key={value}
          role="radio"
          aria-checked={isChosen}
          accessibilityLabel={`${title}${toMeasurementQualifiedName(isOk)}`}
          style={[styles.choice, isChosen && { backgroundColor: color }]}
          onPress={() => onChangeText(value)}
        >
          <Text style={[styles.value, labelColor]}>{value}</Text>
          <Text style={[styles.meaning, labelColor]}>{toMeasurementQualifiedName(isOk)}</Text>
        </Pressable>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  row: { width: '100%', flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: { minWidth: 72, fontSize: 15, color: AppTheme.textColor },
  choice: {
    flex: 1,
    minHeight: 64,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 8,
    borderRadius: AppTheme.buttonRadius,
    backgroundColor: AppTheme.pageColor,
  },
  value: { fontSize: 24, fontWeight: '600' },
  meaning: { fontSize: 15 },
});
