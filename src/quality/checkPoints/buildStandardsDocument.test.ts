/*
 * Checks that the standards document shows markup from outside as plain text and nests its
 * sections by parentId.
 */
import { buildStandardsDocument } from './buildStandardsDocument';

/**
 * Leaves out the head, so that only the content is compared.
 */
const bodyOf = (html: string) => html.slice(html.indexOf('<body>'));

/** "1!(2)": section 1 is open and holds section 2. */
const outlineOf = (html: string): string =>
  html
    .replace(
      /<details[^>]*?( open)?>\s*<summary>(\d)<\/summary>/g,
      (_text, open, name) => ` ${name}${open ? '!' : ''}(`,
    )
    .replace(/<\/details>/g, ')')
    .replace(/<h1>.*?<\/h1>|<[^>]*>|\n/g, '')
    .replace(/\(\)/g, '')
    .replace(/\( /g, '(')
    .trim();

it('shows foreign text as text', () => {
  const html = buildStandardsDocument('<b>裂缝</b>', [
    { id: 1, name: '"><script>a()</script>', content: '<p>宽度 &lt; 0.2&nbsp;mm</p><img src=x onerror=a() ' },
  ]);
  // Neither the name, the title nor the unclosed img may leave a live tag behind.
  expect(bodyOf(html)).not.toMatch(/<(script|img|b|p onerror)\b/);
  // The entities are decoded and the less-than sign is written again as a numeric one.
  expect(bodyOf(html)).toContain('宽度 &#60; 0.2\u00a0mm');
});

it.each<[string, [id: number, parentId: number | null][], string]>([
  ['one at the top stands open', [[1, null]], '1!'],
  [
    'several stand closed',
    [
      [1, null],
      [2, 0],
    ],
    '1 2',
  ],
  [
    'what belongs to another stands in it, closed',
    [
      [1, null],
      [2, 1],
      [3, 2],
    ],
    '1!(2(3))',
  ],
  [
    'one without its parent stands at the top',
    [
      [1, null],
      [2, 9],
    ],
    '1 2',
  ],
])('%s', (_, items, outline) => {
  // Each name is its id, since outlineOf reads a single digit from each summary. For 1, 2 in 1 and
  // 3 in 2 it gives 1!(2(3)): only the lone top section is open.
  const html = buildStandardsDocument(
    '裂缝',
    items.map(([id, parentId]) => ({ id, parentId, name: `${id}` })),
  );
  expect(outlineOf(bodyOf(html))).toBe(outline);
});
