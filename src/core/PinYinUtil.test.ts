/*
 * Checks the pinyin tables for completeness, and the sorting and initials that PinYinUtil derives
 * from them. The tables are read directly here, so a damaged line shows up in the totals.
 */
import { PinYinUtil } from './PinYinUtil';
import { initials } from './pinyin/tables/initials';
import { syllables } from './pinyin/tables/syllables';

/**
 * A line is a syllable followed by its characters; one that does not match becomes an empty array
 * and lowers the totals.
 */
const lines = syllables.split('\n').map(line => /^([a-z]+)([\u4e00-\u9fa5]+)$/.exec(line) ?? []);

it('covers the characters of GB 2312 and an initial for all others', () => {
  const entries = lines.flatMap(([, , characters]) => [...characters]);
  const times = new Map<string, number>();
  for (const character of entries) times.set(character, (times.get(character) ?? 0) + 1);
  expect({
    syllables: new Set(lines.map(([, syllable]) => syllable)).size,
    entries: entries.length,
    characters: times.size,
    withSeveralReadings: [...times.values()].filter(count => count > 1).length,
    initials: initials.length,
  }).toEqual({
    syllables: 404,
    entries: 7449,
    characters: 6763,
    withSeveralReadings: 617,
    initials: 20902,
  });
  // The table is indexed by character code, so it needs exactly one letter for each of the 20902
  // codes from 4e00 to 9fa5.
  expect(initials).toMatch(/^[A-Z]+$/);
});

it('sorts names as they are spoken', () => {
  const syllableOf = PinYinUtil.getPinYinArr();
  const sort = (names: string[]) =>
    names
      .map(name => [PinYinUtil.getPinYin(name, syllableOf), name])
      .sort()
      .map(([, name]) => name);
  expect(sort(['张', '李', '安'])).toEqual(['安', '李', '张']);
  // The first syllable listed for a character wins: 长 must read chang here, as zhang would sort
  // last.
  expect(sort(['石材', '长度', '单体', '地下室'])).toEqual(['长度', '单体', '地下室', '石材']);
  expect(PinYinUtil.getPinYin('1#楼-结构.rvt', syllableOf)).toBe('1#lou-jiegou.rvt');
});

// The last row lies one code past the table and must stay as it is.
it.each([
  ['', ''],
  ['   ', ''],
  [' a', ' a'],
  ['监理甲', 'JLJ'],
  ['B1层 a-3', 'B1C a-3'],
  ['\u9fa6', '\u9fa6'],
])('takes the initials of "%s"', (text, letters) => {
  expect(PinYinUtil.getFirstLetter(text)).toBe(letters);
});
