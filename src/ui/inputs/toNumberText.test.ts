import { toNumberText } from './toNumberText';

it.each([
  ['12a3', '123'],
  ['007', '007'],
  ['00.50', '0.50'],
  ['.5', '0.5'],
  ['1.2.3', '1.23'],
  ['36,5', '36.5'],
  ['36。5', '36.5'],
  ['1,234.5', '1234.5'],
  ['-3.x4', '-3.4'],
  ['1-2', '12'],
  ['-', '-'],
  [undefined, ''],
])('reduces %s to %s', (typed, expected) => {
  expect(toNumberText(typed)).toBe(expected);
});
