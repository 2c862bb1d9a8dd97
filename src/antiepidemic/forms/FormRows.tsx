import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { FormFooter } from '@/bills/FormFooter';
import type { DictItem } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { ActionButton } from '@/ui/ActionButton';
import { ActionSheetSelectView } from '@/ui/ActionSheetSelectView';
import { InputListRow } from '@/ui/InputListRow';
import { toNumberText } from '@/ui/toNumberText';

export interface TextField<Name extends string = string> {
  name: Name;
  title: string;
  maxLength?: number;
  /** Digits are typed, or a number with its point. */
  kind?: 'digits' | 'number';
}

interface TextProps {
  field: TextField;
  value: string;
  editable?: boolean;
  onChange(text: string): void;
  onEndEditing?(): void;
}

/** A text that the record must have. */
export const TextFieldRow = ({ field, value, editable, onChange, onEndEditing }: TextProps) => (
  <InputListRow
    title={field.title}
    value={value}
    placeholder="必填项"
    keyboardType={field.kind && 'numeric'}
    maxLength={field.maxLength}
    editable={editable}
    bottomSeparator="indent"
    onChangeText={text => onChange(field.kind === 'number' ? toNumberText(text) : text)}
    onEndEditing={onEndEditing}
  />
);

interface EntryProps<Entry extends DictItem> {
  title: string;
  entries: Entry[];
  chosen?: Entry;
  onChoose(entry: Entry): void;
}

/** One entry of a dictionary. */
export const EntryRow = <Entry extends DictItem>({ title, entries, chosen, onChoose }: EntryProps<Entry>) => (
  <ActionSheetSelectView
    initial
    showRequired
    title={title}
    dataList={entries}
    selectIndex={entries.findIndex(({ code }) => code === chosen?.code)}
    selectCallback={onChoose}
  />
);

/** The rows of a form, and the button that completes it unless the header has one. */
export const FormPage = ({ onSave, children }: { onSave?(): void; children: ReactNode }) => (
  <View style={styles.page}>
    <ScrollView
      automaticallyAdjustKeyboardInsets
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.rows}
    >
      {children}
    </ScrollView>
    {onSave && (
      <FormFooter>
        <ActionButton text="确定" onPress={onSave} />
      </FormFooter>
    )}
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  rows: { paddingBottom: 24 },
});
