import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVListRow } from '@/ui/rows/KLVListRow';

type Keyboard = React.ComponentProps<typeof InputListRow>['keyboardType'];

interface Props<Name extends string> {
  rows: [name: Name, title: string, keyboardType?: Keyboard][];
  values: Partial<Record<Name, unknown>>;
  placeholder: string;
  onChange(change: Partial<Record<Name, string>>): void;
}

/** The texts of a form, one under the other, without the blanks that keyboards put behind a word. */
export const TextRows = <Name extends string>({ rows, values, placeholder, onChange }: Props<Name>) => (
  <KLVListRow>
    {rows.map(([name, title, keyboardType], index) => (
      <InputListRow
        key={name}
        title={title}
        placeholder={placeholder}
        keyboardType={keyboardType}
        content={String(values[name] ?? '')}
        bottomSeparator={index < rows.length - 1 ? 'indent' : 'none'}
        onChangeText={text => onChange({ [name]: text.trim() } as Partial<Record<Name, string>>)}
      />
    ))}
  </KLVListRow>
);
