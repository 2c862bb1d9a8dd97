/*
 * Pins down what the three number formats make of typed and pasted texts, with one table of inputs
 * and results for each.
 */
import { toNumberText, toQuantityText, toWholeNumber } from './toNumberText';

it.each([
  ['12a3', '123'],
  ['007', '007'],
  ['00.50', '0.50'],
  ['.5', '0.5'],
  ['1.2.3', '1.23'],
  ['36,5', '36.5'],
  ['36。5', '36.5'],
  ['1,234.5', '1234.5'],
  ['1,234', '1.234'],
  ['0,125', '0.125'],
  ['１２００．５', '1200.5'],
  ['25 m²', '25'],
  ['２5.5 m3', '25.5'],
  ['－5', '-5'],
  [' −5', '-5'],
  ['-3.x4', '-3.4'],
  ['1-2', '12'],
  ['-', '-'],
  [undefined, ''],
])('reduces %s to %s', (typed, expected) => {
  // In "1.2.3" the first point counts and the later one drops out. Without a point leading zeros
  // stay, as in "007".
  expect(toNumberText(typed)).toBe(expected);
});

it.each([
  ['1,200', '1200'],
  ['约1，234，567元', '1234567'],
  ['0,125', '0.125'],
  ['36,5', '36.5'],
])('takes %s of some goods for %s', (typed, expected) => {
  // Commas before groups of three digits go, unless the number starts with 0: "0,125" stays a
  // fraction.
  expect(toQuantityText(typed)).toBe(expected);
});

it.each([
  ['3.5', '3.'],
  ['12。0', '12.'],
  ['1,200天', '1200'],
  ['-3', '3'],
  ['0', '0'],
  ['', ''],
])('counts %s as %s', (typed, expected) => {
  expect(toWholeNumber(typed)).toBe(expected);
});
