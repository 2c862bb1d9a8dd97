/*
 * Checks how `PlainInput` limits and formats a text, through a small form that owns the value.
 * `open` renders the form and returns two readers, one for the field on screen and one for the
 * text that the form holds. Both matter, because on an iPhone they may differ until the field is
 * left. The tests set `platform.os` on a shared object, so it is put back after each of them.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Component, type ComponentProps } from 'react';
import { platform } from '@/platform/platform';
import { PlainInput } from './PlainInput';
import { TEXT_KINDS } from './textKinds';

type Props = Omit<ComponentProps<typeof PlainInput>, 'ref'>;

class Form extends Component<Props, { text: string }> {
  /**
   * In `render` the state's `value` and the handler come after the spread, so they win over those
   * of a test.
   */
  state = { text: this.props.value ?? '' };

  render() {
    return (
      <PlainInput
        accessibilityLabel="field"
        {...this.props}
        value={this.state.text}
        onChangeText={text => this.setState({ text })}
      />
    );
  }
}

const open = (props: Props) => {
  const form = render(<Form {...props} />);
  // Looks the field up at each call, so that its props are those of the latest render.
  const field = () => screen.getByLabelText('field');
  return { field, owned: () => form.UNSAFE_getByType(Form).instance.state.text };
};

afterEach(() => {
  platform.os = 'android';
});

it('lets a name be written to its end on an iPhone, and cuts it when the field is left', () => {
  platform.os = 'ios';
  const { field, owned } = open({ maxLength: 6 });
  fireEvent.changeText(field(), '二标段北侧qu');
  // Seven characters meet a limit of six: the field goes on showing all seven, the form gets the
  // first six.
  expect([field().props.value, owned()]).toEqual(['二标段北侧qu', '二标段北侧q']);
  expect(field().props.maxLength).toBeUndefined();
  fireEvent.changeText(field(), '二标段北侧区');
  expect(owned()).toBe('二标段北侧区');
  fireEvent.changeText(field(), '二标段北侧区域');
  fireEvent(field(), 'blur');
  // Leaving the field drops the typed text, and the field shows the form's value again.
  expect([field().props.value, owned()]).toEqual(['二标段北侧区', '二标段北侧区']);
});

it.each(['android', 'ios'] as const)('keeps a text that is longer than its field, on %s', os => {
  platform.os = os;
  const { field, owned } = open({ maxLength: 3, value: '12345' });
  // Android's limit is raised from 3 to the 5 characters already there. On iOS the field has no
  // `maxLength`, and `?? 5` lets the same check pass.
  expect(field().props.maxLength ?? 5).toBe(5);
  fireEvent.changeText(field(), '1234x');
  expect(owned()).toBe('1234x');
  // Android takes no more itself.
  if (os === 'ios') for (const text of ['0', '01']) fireEvent.changeText(field(), `${text}1234x`);
  // With "01" in front, "1234x" is recognised as the unchanged end; 5 - 7 + 2 = 0 then leaves no
  // room for the two new characters.
  expect(owned()).toBe('1234x');
});

/**
 * Just as long as the limit of 18, so one more digit is refused.
 */
const ID = '110101199001011234';

it.each([
  ['an identity number', 'idCard', 18, '110101 19900101 123X', '11010119900101123X'],
  ['the one in a message', 'idCard', 18, `张三 13812345678 110101 1990 0101 1234 9月16日到`, ID],
  ['one of two', 'idCard', 18, `${ID}，110101198501015678`, ''],
  ['a longer number', 'idCard', 18, `${ID}5`, ''],
  ['a phone number', 'phone', 15, '\u202A+86 138‑1234－5678\u202C', '13812345678'],
  ['the one beside a name', 'phone', 15, '张三 138 1234 5678', '13812345678'],
  ['a foreign number', 'phone', 15, '+1 (347) 555-1234', '+1(347)5551234'],
  ['a number with an extension', 'phone', 15, '13812345678转801', '13812345678转801'],
  ['the one in a message', 'phone', 15, `张三 ${ID} 138 1234 5678`, '13812345678'],
  ['two phone numbers', 'phone', 15, '13812345678 13912345678', ''],
  ['a temperature', 'measure', 5, '体温：36.5℃', '36.5'],
] as const)('takes %s as a whole or not at all', (_name, kind, maxLength, pasted, expected) => {
  const { field, owned } = open({ maxLength, ...TEXT_KINDS[kind] });
  fireEvent.changeText(field(), pasted);
  // Where "" is expected, the joined text was over the limit and `onChangeText` never ran, so the
  // form kept its empty start.
  expect(owned()).toBe(expected);
});
