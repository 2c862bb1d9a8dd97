import { StyleSheet, Text } from 'react-native';
import type { NodeMark } from './nodeStates';

/** The state of a step, on a ground of its colour. */
export const NodeTag = ({ mark }: { mark?: NodeMark }) =>
  mark ? (
    <Text style={[styles.tag, { color: mark.textColor ?? '#FFFFFF', backgroundColor: mark.color }]}>
      {mark.text}
    </Text>
  ) : null;

const styles = StyleSheet.create({
  tag: {
    paddingVertical: 2,
    paddingHorizontal: 7,
    borderRadius: 6,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 17,
    fontWeight: '600',
  },
});
