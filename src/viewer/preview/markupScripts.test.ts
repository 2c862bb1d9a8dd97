/*
 * Checks where a saved scroll place lands after pages change their height, and that an incomplete
 * markup yields no script.
 */
import { markOffice, markPdf, PAGE_TOOLS } from './markupScripts';

/**
 * `PAGE_TOOLS` is script text for a page, so it is run inside a function that hands out
 * `mapScroll`.
 */
const mapScroll = new Function(`${PAGE_TOOLS}; return mapScroll;`)();

// Pages were 100 high when the markup was saved, and are 200 now, with gaps of 10.
it.each([
  ['on the first page', 60, { top: 110, divider: 150 }],
  ['at the end of the gap below it', 120, { top: 220, divider: 10 }],
  ['on the second page', 170, { top: 320, divider: 100 }],
])('finds the saved place %s', (_name, saved, expected) => {
  // The tops fit a gap of 10 above each page: 60 lies 50 into the first, which doubles to 100 and
  // gives 110.
  expect(mapScroll(saved, 100, 200, 10)).toEqual(expected);
});

it('lays nothing over a page without a whole markup', () => {
  const pagePosition = { scale: 1, scrollTop: 0, scrollLeft: 0 };
  const xdatas = [
    undefined,
    '',
    '{oops',
    '{}',
    JSON.stringify({ pagePosition }),
    JSON.stringify({ svgHTML: '<svg/>' }),
  ];
  expect(xdatas.map(markPdf).join('')).toBe('');
  expect(markOffice(JSON.stringify({ svgHTML: '<svg/>', pagePosition }))).toContain('"<svg/>"');
});
