/*
 * Two kinds of row for the search form, one for options picked from a list and one for a range of
 * numbers. Neither keeps any state: values come in as props and each edit goes out through a
 * callback, so the form must pass the new values back for a change to appear.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { PlainInput } from '@/ui/inputs/PlainInput';
import { SelectRow } from '@/ui/rows/SelectRow';
import { TagListEditor } from '@/ui/rows/TagListEditor';
import type { ConditionOption } from './conditions';

interface ListRowProps {
  title: string;
  chosen?: ConditionOption[];
  onPress(): void;
  onDelete(option: ConditionOption): void;
}

/** Opens a list; what was chosen from it stands below and can be taken out again. */
export const ListConditionRow = ({ title, chosen, onPress, onDelete }: ListRowProps) => (
  <View style={styles.line}>
    <SelectRow title={title} placeholder="请选择" bottomSeparator="none" onPress={onPress} />
    <TagListEditor
      dataList={chosen}
      getText={({ newTitle }) => newTitle}
      onDelete={onDelete}
      style={styles.tags}
    />
  </View>
);

/**
 * Bounds stay text while they are edited, so that a half-typed number such as "2." is not altered
 * under the user's fingers. Conversion is left to toConditions.
 */
interface RangeRowProps {
  title: string;
  unit: string;
  values?: { minimum?: string; maximum?: string };
  onChange(change: { minimum?: string; maximum?: string }): void;
}

/** From one number to another; either may stay open. */
export const RangeConditionRow = ({ title, unit, values, onChange }: RangeRowProps) => {
  // This is called as a function and not used as a component. A component defined here would be a
  // new type on each render, so the input would be remounted and lose focus after every keystroke.
  // The label joins title and placeholder because the two inputs of a row would otherwise sound
  // alike. A missing bound is passed as an empty string, so a reset also clears the visible text.
  const renderInput = (bound: 'minimum' | 'maximum', placeholder: string) => (
    <PlainInput
      value={values?.[bound] ?? ''}
      accessibilityLabel={title + placeholder}
      placeholder={placeholder}
      keyboardType="decimal-pad"
      maxLength={255}
      style={styles.input}
      onChangeText={text => onChange({ [bound]: text })}
    />
  );
  return (
    <View style={[styles.line, styles.range]}>
      <Text style={styles.title}>{title}</Text>
      {renderInput('minimum', `起始${unit}`)}
      <Text style={styles.dash}>-</Text>
      {renderInput('maximum', `结束${unit}`)}
    </View>
  );
};

const styles = StyleSheet.create({
  line: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: AppTheme.lineColor },
  tags: { paddingHorizontal: AppTheme.pageMargin, paddingBottom: 12 },
  range: {
    minHeight: 60,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  title: { width: 72, fontSize: 16, color: AppTheme.textColor },
  dash: { color: AppTheme.thirdTextColor },
  input: {
    flex: 1,
    height: AppTheme.touchSize,
    paddingHorizontal: 8,
    fontSize: 15,
    textAlign: 'center',
    borderRadius: AppTheme.buttonRadius,
    backgroundColor: AppTheme.pageColor,
  },
});
