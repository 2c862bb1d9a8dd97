/*
 * Draws a state's text as a small coloured label, or nothing when the text is empty.
 */
import { StyleSheet, Text } from 'react-native';
import { readable, tint } from '@/framework/AppTheme';
import { toQcStateShowColor } from '@/framework/billStates';

interface Props {
  qcState?: string;
  /** Nothing for states that tell the user nothing. */
  text: string;
  /** Of records that are no bills. */
  color?: string;
}

/**
 * A given `color` wins; only without one is it derived from `qcState`. Text and background both
 * come from that one colour.
 */
export const StateMark = ({ qcState, text, color = toQcStateShowColor(qcState) }: Props) =>
  text === '' ? null : (
    <Text style={[styles.mark, { color: readable(color), backgroundColor: tint(color) }]}>{text}</Text>
  );

const styles = StyleSheet.create({
  mark: {
    flexShrink: 0,
    paddingVertical: 3,
    paddingHorizontal: 8,
    borderRadius: 6,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '600',
  },
});
