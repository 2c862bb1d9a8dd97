import { joinParts } from '@/ui/inputs/joinParts';
import { toWholeNumber } from '@/ui/inputs/toNumberText';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';

const FORMATS = { numeric: toWholeNumber, 'phone-pad': joinParts };

interface Props<Name extends string> {
  rows: [name: Name, title: string, keyboardType?: keyof typeof FORMATS][];
  values: Partial<Record<Name, unknown>>;
  placeholder: string;
  onChange(change: Partial<Record<Name, string>>): void;
}

/** Nobody could sign in with the blank that keyboards put behind a word. */
const trim = (name: string, text: string) => (name === 'loginName' ? text.trim() : text);

/** The texts of a form, one under the other. */
export const TextRows = <Name extends string>({ rows, values, placeholder, onChange }: Props<Name>) => (
  <KLVListRow>
    {rows.map(([name, title, keyboardType], index) => (
      <InputListRow
        key={name}
        title={title}
        placeholder={placeholder}
        keyboardType={keyboardType}
        content={String(values[name] ?? '')}
        format={keyboardType && FORMATS[keyboardType]}
        bottomSeparator={index < rows.length - 1 ? 'indent' : 'none'}
        onChangeText={text => onChange({ [name]: trim(name, text) } as Partial<Record<Name, string>>)}
      />
    ))}
  </KLVListRow>
);
