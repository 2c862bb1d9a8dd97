import { StyleSheet, Text } from 'react-native';
import type { Judgement } from '@/core/measurementTypes';
import { tint } from '@/framework/AppTheme';
import { toMeasurementQualifiedColor, toMeasurementQualifiedName } from '@/framework/billStates';

/** Whether a measured item or a whole bill has passed. */
export const ResultMark = ({ isOk }: { isOk?: Judgement }) => {
  const color = toMeasurementQualifiedColor(isOk);
  return (
    <Text style={[styles.mark, { color, backgroundColor: tint(color) }]}>
      {toMeasurementQualifiedName(isOk)}
    </Text>
  );
};

const styles = StyleSheet.create({
  mark: {
    paddingVertical: 3,
    paddingHorizontal: 8,
    borderRadius: 6,
    overflow: 'hidden',
    fontSize: 13,
    lineHeight: 18,
    fontWeight: '600',
  },
});
