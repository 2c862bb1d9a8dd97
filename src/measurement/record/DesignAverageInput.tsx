/*
 * Shows the average of several measured values above the fields they are typed into. The fields
 * come in as `children` and the texts as `values`, so the average follows whatever the parent
 * holds. The judgement comes in separately as `isOk`: it sets the badge's colour and underline,
 * and is not worked out from the average shown here.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Judgement } from '@/core/measurementTypes';
import { AppTheme, readable } from '@/framework/AppTheme';
import { toMeasurementQualifiedColor } from '@/framework/billStates';
import { isSet } from '../judge/measurementJudge';

/** To two decimals; empty while a value is missing. */
const showAverage = (values: string[]): string => {
  // One missing value is enough to leave the text empty, which the badge shows as '--'.
  if (!values.every(isSet)) return '';
  // The values are texts, so without `Number` the sum would join them as strings.
  const average = values.reduce((total, value) => total + Number(value), 0) / values.length;
  // '600', '601' and '603' give 1804 / 3 and show as 601.33; '1' and '2' give 1.5, with no zeros
  // added. An average of 0 becomes the text '0', which is truthy and so isn't replaced by '--'.
  return String(Math.round(average * 100) / 100);
};

interface Props {
  title: string;
  values: string[];
  isOk: Judgement;
  /** A field for each value. */
  children: ReactNode;
}

/** A point at which several values are measured and their average is judged. */
export const DesignAverageInput = ({ title, values, isOk, children }: Props) => (
  <View style={styles.point}>
    <View style={styles.head}>
      <Text style={styles.title}>{title}</Text>
      <Text style={styles.title}>平均值</Text>
      <Text
        style={[
          styles.average,
          { backgroundColor: readable(toMeasurementQualifiedColor(isOk)) },
          isOk === false && styles.failed,
        ]}
      >
        {showAverage(values) || '--'}
      </Text>
    </View>
    <View style={styles.fields}>{children}</View>
  </View>
);

const styles = StyleSheet.create({
  point: { width: '100%', gap: 6 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { fontSize: 14, color: AppTheme.secondTextColor },
  average: {
    minWidth: 48,
    paddingVertical: 3,
    paddingHorizontal: 10,
    borderRadius: 6,
    overflow: 'hidden',
    fontSize: 15,
    fontWeight: '600',
    textAlign: 'center',
    color: '#FFFFFF',
  },
  failed: { textDecorationLine: 'underline' },
  fields: { flexDirection: 'row', gap: 8 },
});
