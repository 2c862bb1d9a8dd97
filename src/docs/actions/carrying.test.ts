/*
 * Checks which kind of name clash findClash reports, and which pages stayHere takes off the
 * navigation stack once files are put down. The clash cases need only items with a name and a
 * folder flag. The stack cases hand stayHere a fake navigation and compare the keys of the pages
 * that remain.
 */
import type { Navigation } from '@/core/Navigation';
import type { DocFileItem } from '@/services/documents/docsListService';
import type { CarriedFiles } from '../lists/DocFolder';
import { findClash, stayHere } from './carrying';

const file = (name: string) => ({ name, folder: false }) as DocFileItem;
const folder = (name: string) => ({ name, folder: true }) as DocFileItem;

// In the last row a file meets a file and a folder meets a folder; 'folder' wins, and for that
// isFree refuses even a copy.
it.each([
  [[file('a')], [file('b'), folder('c')], null],
  [[file('a')], [file('a')], 'file'],
  [[file('a')], [folder('a')], 'folder'],
  [[folder('a')], [file('a')], 'folder'],
  [[file('a'), folder('b')], [file('a'), folder('b')], 'folder'],
])('finds whether the names of %j are taken among %j: %s', (items, present, expected) => {
  expect(findClash(items, present)).toBe(expected);
});

/** The stack after files were put down on its last page; the root of the store lies on "root". */
const remaining = (keys: string[], steps: number, pageKey = keys.at(-1) ?? '') => {
  // Starts as the whole stack, so a run without a dispatch counts as nothing removed.
  let left = keys;
  const navigation = {
    getState: () => ({ routes: keys.map(key => ({ key, name: '' })) }),
    dispatch({ fromIndex, count }: { fromIndex: number; count: number }) {
      left = keys.filter((_, index) => index < fromIndex || index >= fromIndex + count);
    },
  } as unknown as Navigation;
  stayHere(navigation, { steps } as CarriedFiles, 'root', pageKey);
  return left.join(' ');
};

// With two steps from "Y" at index 6, the search page is at 4. Removal starts at 2, just after
// "root", and takes 4 + 1 - 2 = 3 pages: A, B and search.
it.each([
  ['the root, from the root', ['home', 'root', 'search'], 0, 'home root'],
  ['the root, from a folder', ['home', 'root', 'A', 'B', 'search'], 0, 'home root'],
  ['a folder, from the root', ['home', 'root', 'search', 'X'], 1, 'home root X'],
  ['a deep folder, from another', ['home', 'root', 'A', 'B', 'search', 'X', 'Y'], 2, 'home root X Y'],
  ['a folder below a later page', ['home', 'designs', 'root', 'A', 'search', 'X'], 1, 'home designs root X'],
])('leaves the user in %s, with the way back to the root', (_, keys, steps, expected) => {
  expect(remaining(keys, steps)).toBe(expected);
});

// "X" is not on the stack, so the computed count is negative and no page may go.
it('leaves the pages alone when the user has left the folder before the server answered', () => {
  expect(remaining(['home', 'root', 'A', 'search'], 1, 'X')).toBe('home root A search');
});
