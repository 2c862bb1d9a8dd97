import type { DictItem } from '@/core/types';
import { joinParts } from '@/ui/inputs/joinParts';
import { toNumberText } from '@/ui/inputs/toNumberText';
import { ActionSheetSelectView } from '@/ui/rows/ActionSheetSelectView';
import { InputListRow } from '@/ui/rows/InputListRow';

export interface TextField<Name extends string = string> {
  name: Name;
  title: string;
  maxLength?: number;
  /** A number that names somebody, with or without letters, or one that was measured. */
  kind?: 'digits' | 'code' | 'number';
}

interface TextProps {
  field: TextField;
  value: string;
  editable?: boolean;
  onChange(text: string): void;
  onEndEditing?(): void;
}

const KEYBOARDS = { digits: 'numeric', code: undefined, number: 'decimal-pad' } as const;
const FORMATS = { digits: joinParts, code: joinParts, number: toNumberText };

/** A text that the record must have. */
export const TextFieldRow = ({ field, value, editable, onChange, onEndEditing }: TextProps) => (
  <InputListRow
    title={field.title}
    value={value}
    placeholder="必填项"
    keyboardType={field.kind && KEYBOARDS[field.kind]}
    format={field.kind && FORMATS[field.kind]}
    maxLength={field.maxLength}
    editable={editable}
    bottomSeparator="indent"
    onChangeText={onChange}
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
