/*
 * Draws a checkbox and its words as one pressable row. The component keeps no state: a tap calls
 * `onPress`, and the mark changes once the caller passes a new `isAgreed`.
 */
import { CheckCircleIcon } from 'phosphor-react-native/src/icons/CheckCircle';
import { CircleIcon } from 'phosphor-react-native/src/icons/Circle';
import { Pressable, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  text: string;
  isAgreed: boolean;
  onPress(): void;
  /**
   * The font size of the words. The mark is drawn 4 larger, so 12 gives a mark of 16.
   */
  size: number;
}

/** The mark and the words that a tap agrees to. */
export const ConsentMark = ({ text, isAgreed, onPress, size }: Props) => (
  <Pressable
    role="checkbox"
    aria-checked={isAgreed}
    accessibilityLabel={text}
    style={styles.row}
    onPress={onPress}
  >
    {isAgreed ? (
      <CheckCircleIcon size={size + 4} weight="fill" color={AppTheme.primaryColor} />
    ) : (
      <CircleIcon size={size + 4} color={AppTheme.thirdTextColor} />
    )}
    <Text style={[styles.text, { fontSize: size }]}>{text}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  row: { minHeight: AppTheme.touchSize, flexDirection: 'row', alignItems: 'center', gap: 5 },
  text: { color: AppTheme.thirdTextColor },
});
