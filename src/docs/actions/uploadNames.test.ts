/*
 * Checks how uploads get their names: nameByTime gives photos a name from the time they were
 * taken, and settleNames resolves clashes with what is in the folder or on its way there. The
 * question to the user is replaced by a spy that presses a button, except in the last test, where
 * closing the overlays has to settle it.
 */
import { overlay } from '@/framework/overlay';
import type { DocFileItem } from '@/services/documents/docsListService';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { nameByTime, settleNames } from './uploadNames';

/**
 * Months count from 0, so 4 is May. The date is built in local time and formatted in local time,
 * so the expected names hold in any time zone.
 */
const taken = new Date(2026, 4, 3, 8, 5, 9).getTime();
const photo = (name: string) => ({ name, takenAt: taken });

// The long IMG name stays because the pattern allows exactly four digits before the extension. A
// photo just taken is renamed whatever it is called, and the extension keeps its case.
it.each([
  ['image.jpg', true, '2026-05-03 08.05.09.jpg'],
  ['image.jpg', false, '2026-05-03 08.05.09.jpg'],
  ['0F3E1B2C-11aa-4bcd-9e00-0123456789ab.PNG', false, '2026-05-03 08.05.09.PNG'],
  ['IMG_2031.jpg', true, '2026-05-03 08.05.09.jpg'],
  ['IMG_2031.jpg', false, '2026-05-03 08.05.09.jpg'],
  ['IMG_20260503_080509.jpg', false, 'IMG_20260503_080509.jpg'],
  ['image of the crane.jpg', false, 'image of the crane.jpg'],
])('names a photo %s, just taken: %s', (name, isNew, expected) => {
  expect(nameByTime(photo(name), isNew).name).toBe(expected);
});

const entry = (name: string, more: Partial<DocFileItem> = {}) => ({ name, ...more }) as DocFileItem;
const present = [entry('a.txt'), entry('a(1).txt'), entry('plan', { folder: true })];
/**
 * Its own update: false overrides the folder's update: true, so replacing is not offered.
 */
const others = [entry('b.txt', { userPrivilege: { update: false } })];

// In the fourth row the first a.txt takes the old file's place and the second moves on to
// a(2).txt, as a(1).txt is taken too. Replaced and new names come before the numbered ones.
it.each<[string, string[], string | null, string[]]>([
  ['new names', ['x.txt', 'y'], null, ['x.txt', 'y']],
  ['one new name twice', ['x.txt', 'x.txt'], null, ['x.txt', 'x(1).txt']],
  ['a name beside the old file', ['a.txt'], '保留两者', ['a(2).txt']],
  ['a name over the old file', ['a.txt', 'x.txt', 'a.txt'], '覆盖', ['a.txt', 'x.txt', 'a(2).txt']],
  ['only new names when the user gives up', ['a.txt', 'x.txt', 'x.txt'], '取消', ['x.txt', 'x(1).txt']],
  ['a name that is still on its way', ['c.txt'], '保留两者', ['c(1).txt']],
  ['no way over a folder', ['plan'], '覆盖', ['plan(1)']],
  ["no way over somebody else's file", ['b.txt'], '覆盖', ['b(1).txt']],
])('settles %s', async (_, names, answer, expected) => {
  // Where replacing is not allowed its button is missing, so the spy falls back to the first one,
  // which keeps both.
  const ask = jest.spyOn(ActionModal, 'alert').mockImplementation((_title, _message, buttons = []) => {
    (buttons.find(({ text }) => text === answer) ?? buttons[0]).onPress?.();
  });
  const folder = { rights: { update: true }, present: [...present, ...others], waiting: [{ name: 'c.txt' }] };
  const files = await settleNames(
    names.map(name => ({ name })),
    folder,
  );
  expect(files.map(({ name }) => name)).toEqual(expected);
  // One question covers all clashing names, and without a clash none is asked.
  expect(ask).toHaveBeenCalledTimes(answer ? 1 : 0);
  // The next test needs the real alert.
  ask.mockRestore();
});

it('leaves the others their way when a message has closed the question', async () => {
  const files = ['a.txt', 'x.txt'].map(name => ({ name }));
  const settled = settleNames(files, { rights: {}, present, waiting: [] });
  // settleNames reaches its question without waiting for anything, so the alert is already open
  // here. Closing it must count as giving up, or the promise would stay pending.
  overlay.hideAll();
  expect(await settled).toEqual([{ name: 'x.txt' }]);
});
