/*
 * Draws two kinds of form row, a typed text and a choice from a dictionary. Neither row keeps a
 * value of its own: the page passes in the current one, and each edit goes back through a
 * callback.
 */
import type { DictItem } from '@/core/types';
import { TEXT_KINDS, type TextKind } from '@/ui/inputs/textKinds';
import { ActionSheetSelectView } from '@/ui/rows/ActionSheetSelectView';
import { InputListRow } from '@/ui/rows/InputListRow';

export interface TextField<Name extends string = string> {
  name: Name;
  title: string;
  maxLength?: number;
  /**
   * Picks a preset of input props, spread first in the row so that the title, length limit and
   * handlers given there win over it.
   */
  kind?: TextKind;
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
    {...(field.kind && TEXT_KINDS[field.kind])}
    title={field.title}
    value={value}
    placeholder="必填项"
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
  /**
   * Compared by code and not by identity, so an equal entry from another fetch still shows as
   * chosen.
   */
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
