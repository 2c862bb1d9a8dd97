import { TEXT_KINDS, type TextKind } from '@/ui/inputs/textKinds';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';

interface Props<Name extends string> {
  rows: [name: Name, title: string, kind?: TextKind][];
  values: Partial<Record<Name, unknown>>;
  placeholder: string;
  onChange(change: Partial<Record<Name, string>>): void;
}

/** Nobody could sign in with the blank that keyboards put behind a word. */
const trim = (name: string, text: string) => (name === 'loginName' ? text.trim() : text);

/** The texts of a form, one under the other. */
export const TextRows = <Name extends string>({ rows, values, placeholder, onChange }: Props<Name>) => (
  <KLVListRow>
    {rows.map(([name, title, kind], index) => (
      <InputListRow
        key={name}
        {...(kind && TEXT_KINDS[kind])}
        title={title}
        placeholder={placeholder}
        content={String(values[name] ?? '')}
        bottomSeparator={index < rows.length - 1 ? 'indent' : 'none'}
        onChangeText={text => onChange({ [name]: trim(name, text) } as Partial<Record<Name, string>>)}
      />
    ))}
  </KLVListRow>
);
