/*
 * Feeds the keys to `pressKey` one by one, with the whole text replaceable at first: 603, then 6,
 * 0, 1, gives 601.
 */
import { pressKey } from './NumberPad';

it.each([
  ['603', '601', '601'],
  ['603', '.5', '0.5'],
  ['603', '⌫1', '601'],
  ['603', '⌫.5', '60.5'],
  ['603', '±', '-603'],
  ['5', '±3', '-3'],
  ['-5', '±3', '3'],
  ['-5', '3', '3'],
  ['', '±12', '-12'],
  ['1234567890', '12', '12'],
])('comes to a field with "%s", and %s makes it "%s"', (old, keys, text) => {
  expect([...keys].reduce(pressKey, { text: old, old }).text).toBe(text);
});
