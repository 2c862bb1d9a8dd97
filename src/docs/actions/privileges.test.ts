/*
 * Pins down which actions the rules in privileges.ts offer for one entry, for a selection and for
 * adding to a folder, and who may move or copy. Expected lists are joined with spaces, so the
 * order of the actions is checked as well. The last cases feed the rights that designStore works
 * out into the same rules.
 */
import type { DocPrivileges } from '@/api/documents';
import type { DocFileItem } from '@/services/documents/docsListService';
import type { DocFolder } from '../lists/DocFolder';
import { designStore } from '../lists/designStore';
import { listAddActions, listEntryActions, listSelectionActions, mayCarry } from './privileges';

/**
 * Names neither share nor favorite, yet both get offered: a right of that kind counts as given
 * until it is set to false.
 */
const LOOKS: DocPrivileges = { enter: true, view: true, download: true };
const WORKS: DocPrivileges = { ...LOOKS, create: true, update: true, delete: true };
const phone = { keepsFiles: true };
/**
 * Only download depends on this flag; share stays on offer in a browser.
 */
const browser = { keepsFiles: false };

const file = { folder: false } as DocFileItem;
const folderWith = (userPrivilege: DocPrivileges) => ({ folder: true, userPrivilege }) as DocFileItem;

// A folder gets neither download nor share, whatever its rights. Empty rights offer nothing,
// because each action also needs a right that has to be granted outright, such as view for
// favorite.
it.each([
  ['a file', file, WORKS, phone, 'download share delete copyto moveto favorite rename'],
  ['a folder', folderWith(WORKS), WORKS, phone, 'delete copyto moveto favorite rename'],
  ['a file in a browser', file, WORKS, browser, 'share delete copyto moveto favorite rename'],
  ['a file to look at', file, LOOKS, phone, 'download share favorite'],
  [
    'a file that is not to leave',
    file,
    { ...WORKS, share: false, copyto: false },
    phone,
    'download delete moveto favorite rename',
  ],
  ['a file nobody gave rights on', file, {}, phone, ''],
])('offers for %s what its folder allows', (_, item, rights, device, expected) => {
  expect(listEntryActions(item, rights, device).join(' ')).toBe(expected);
});

// Copyto and moveto follow the rights of the surrounding folder alone, so they stay even with a
// hidden folder in the selection; pickUp sorts out later what may really go. Delete and favorite
// need the consent of each item, so one folder that is only shown takes delete away.
it.each([
  ['nothing', [], WORKS, ''],
  ['one file', [file], WORKS, 'download share delete copyto moveto favorite'],
  ['two files', [file, file], WORKS, 'download delete copyto moveto favorite'],
  ['a folder', [folderWith(WORKS)], WORKS, 'delete copyto moveto favorite'],
  ['a file and a folder that is only shown', [file, folderWith(LOOKS)], WORKS, 'copyto moveto favorite'],
  ['a hidden folder', [file, folderWith({})], WORKS, 'copyto moveto'],
  ['files that stay', [file, file], { copyto: false, moveto: false }, ''],
])('offers for a selection of %s what all of it allows', (_, items, rights, expected) => {
  // Folders answer with their own rights, files with those of the folder they lie in.
  const rightsOf = (item: DocFileItem) => (item.folder ? (item.userPrivilege ?? {}) : rights);
  expect(listSelectionActions(items, rights, rightsOf, phone).join(' ')).toBe(expected);
});

// The file browser matters for 'all' only, and denying addfile leaves newfolder untouched.
it.each([
  [WORKS, true, 'newfolder takephoto image video all'],
  [WORKS, false, 'newfolder takephoto image video'],
  [{ ...WORKS, addfile: false }, true, 'newfolder'],
  [{ ...WORKS, newfolder: false }, true, 'takephoto image video all'],
  [LOOKS, true, ''],
])('adds to a folder with %j', (rights, hasFileBrowser, expected) => {
  expect(listAddActions(rights, hasFileBrowser).join(' ')).toBe(expected);
});

// The right to delete or create must be granted, while moveto or copyto only must not be denied.
it.each([
  ['move', { create: true }, false],
  ['move', { delete: true }, true],
  ['move', { delete: true, moveto: false }, false],
  ['copy', { create: true }, true],
  ['copy', { create: true, copyto: false }, false],
  ['copy', { delete: true }, false],
] as const)('lets the user %s files with %j: %s', (kind, rights, expected) => {
  expect(mayCarry(kind, rights)).toBe(expected);
});

// Favorite and adding are gone in both states. Before sealing, copyto is still offered, so create
// remains and adding must be stopped by other rights.
it.each([
  [true, 'download share'],
  [false, 'download share delete copyto moveto rename'],
])('leaves a design version alone once it is sealed: %s', (released, expected) => {
  const rights = designStore.processUserPrivilege(WORKS, { released } as DocFolder);
  expect(listEntryActions(file, rights, phone).join(' ')).toBe(expected);
  expect(listAddActions(rights, true)).toEqual([]);
});
