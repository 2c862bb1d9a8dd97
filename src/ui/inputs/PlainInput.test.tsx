import { fireEvent, render, screen } from '@testing-library/react-native';
import { Component, type ComponentProps } from 'react';
import { platform } from '@/platform/platform';
import { joinParts } from './joinParts';
import { PlainInput } from './PlainInput';
import { toNumberText } from './toNumberText';

type Props = Omit<ComponentProps<typeof PlainInput>, 'ref'>;

class Form extends Component<Props, { text: string }> {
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
  expect([field().props.value, owned()]).toEqual(['二标段北侧qu', '二标段北侧q']);
  expect(field().props.maxLength).toBeUndefined();
  fireEvent.changeText(field(), '二标段北侧区');
  expect(owned()).toBe('二标段北侧区');
  fireEvent.changeText(field(), '二标段北侧区域');
  fireEvent(field(), 'blur');
  expect([field().props.value, owned()]).toEqual(['二标段北侧区', '二标段北侧区']);
});

it.each(['android', 'ios'] as const)('keeps a text that is longer than its field, on %s', os => {
  platform.os = os;
  const { field, owned } = open({ maxLength: 3, value: '12345' });
  expect(field().props.maxLength ?? 5).toBe(5);
  fireEvent.changeText(field(), '1234x');
  expect(owned()).toBe('1234x');
  // Android takes no more itself.
  if (os === 'ios') for (const text of ['0', '01']) fireEvent.changeText(field(), `${text}1234x`);
  expect(owned()).toBe('1234x');
});

it.each([
  ['an identity number', joinParts, 18, '110101 19900101 123X', '11010119900101123X'],
  ['a phone number', joinParts, 15, '\u202A+86 138‑1234－5678\u202C', '+8613812345678'],
  ['two phone numbers', joinParts, 15, '13812345678 13912345678', ''],
  ['a temperature', toNumberText, 5, '体温：36.5℃', '36.5'],
])('takes %s as a whole or not at all', (_name, format, maxLength, pasted, expected) => {
  const { field, owned } = open({ maxLength, format });
  fireEvent.changeText(field(), pasted);
  expect(owned()).toBe(expected);
});
