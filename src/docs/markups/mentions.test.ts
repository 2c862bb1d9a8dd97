/*
 * Checks how mentions are found in a text and how they are put into one.
 */
import { findMentioned, insertText, splitMentions, toMentions } from './mentions';

/**
 * The names are awkward on purpose: two people share one, it begins another, one holds a blank and
 * one has brackets.
 */
const users = [
  { userId: 1, name: '张伟' },
  { userId: 2, name: '张伟明' },
  { userId: 3, name: 'Li Na' },
  { userId: 4, name: '王(总)' },
  { userId: 5, name: '张伟' },
];

it.each<[string, string[], number[]]>([
  ['请核对', [], []],
  ['@张伟明 请看', ['@张伟明'], [2]],
  ['请看 @张伟', ['@张伟'], [1, 5]],
  ['@张伟明 @张伟明 @Li Na ', ['@张伟明', '@张伟明', '@Li Na'], [2, 3]],
  ['@王(总)@张伟明', ['@王(总)', '@张伟明'], [2, 4]],
  ['@张伟先生 @李四 @ 张伟 a@b.cn', [], []],
  ['@张伟明\n请看', [], []],
])('finds who is mentioned in %j', (text, mentions, userIds) => {
  const runs = splitMentions(text, users);
  expect(runs.map(run => run.text).join('')).toBe(text);
  expect(runs.filter(({ isMention }) => isMention).map(run => run.text)).toEqual(mentions);
  expect(findMentioned(text, users)).toEqual(userIds);
});

// In the last case nine characters go in front of 250, making 259, so four are cut from the end
// and 246 of the old ones stay.
it.each([
  ['', undefined, '@张伟 @张伟明 '],
  ['你好', undefined, '你好@张伟 @张伟明 '],
  ['你好', 1, '你@张伟 @张伟明 好'],
  ['文'.repeat(250), 0, `@张伟 @张伟明 ${'文'.repeat(246)}`],
])('puts mentions into %j at %s', (text, place, expected) => {
  expect(insertText(text, toMentions(users.slice(0, 2)), place)).toBe(expected);
});
