/*
 * Checks the name and colour of known states, and that an unknown or missing one gets a blank name
 * and the colour of open states.
 */
import { toQcStateShow, toQcStateShowColor } from './facilityStates';

it.each([
  ['exit', '退场', '#FF4F4F'],
  ['tested', '送检合格', '#70C070'],
  ['lost', '', '#FFA544'],
  [null, '', '#FFA544'],
  [undefined, '', '#FFA544'],
])('shows an entry in the state %s as "%s" in %s', (code, name, color) => {
  expect([toQcStateShow(code), toQcStateShowColor(code)]).toEqual([name, color]);
});
