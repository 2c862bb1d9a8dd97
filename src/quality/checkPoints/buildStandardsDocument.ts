/*
 * Turns a check point's list of standards into one HTML page, returned as a string. The items are
 * first grouped by parent id, then two functions that call each other walk down from the top group
 * and nest a details element for each item. Content loses its tags and has its entities decoded
 * before it is escaped again, so text reaches the page as text and not as markup.
 */
import type { StandardItem } from '@/api/billCalls';

const ENTITIES: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"', apos: "'", nbsp: '\u00a0' };

/**
 * Text that can't be decoded stays as it was written. "#x4E2D" is read as hexadecimal and gives 中,
 * "#39" as decimal and gives an apostrophe, "#12ab" becomes NaN and fails the range check.
 */
const decodeEntity = (text: string, name: string): string => {
  if (!name.startsWith('#')) return ENTITIES[name.toLowerCase()] ?? text;
  const code = /^#x/i.test(name) ? Number.parseInt(name.slice(2), 16) : Number(name.slice(1));
  // String.fromCodePoint throws above 0x10ffff, so the range is checked first.
  return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : text;
};

/** What an HTML text says, without its markup. */
const removeHTMLTag = (html = ''): string =>
  html
    .replace(/<br\s*\/?>|<\/(p|div|li|tr|h\d)>/gi, '\n')
    .replace(/<[^>]*>/g, '')
    .replace(/&(#?\w+);/g, decodeEntity)
    .trim();

const escapeHTML = (text: string): string =>
  text.replace(/[&<>"']/g, character => `&#${character.charCodeAt(0)};`);

/** Items of a standard under each item, by its id; those whose parent is unknown stand at the top, under "". */
const groupByParent = (items: StandardItem[]): Map<string, StandardItem[]> => {
  const ids = new Set(items.map(({ id }) => String(id)));
  const groups = new Map<string, StandardItem[]>();
  for (const item of items) {
    const parent = String(item.parentId ?? '');
    // An item that names itself as parent goes to the top too; under its own id no walk from the
    // top would reach it.
    const key = ids.has(parent) && parent !== String(item.id) ? parent : '';
    groups.set(key, [...(groups.get(key) ?? []), item]);
  }
  return groups;
};

const HEADER_SIZES = [18, 16, 14, 12, 10, 8];
const BLOCK_SIZES = [16, 14, 12, 10, 8];

/**
 * Level 2 gets a 14px summary and 12px text. Levels beyond these lists fall back to the plain
 * summary rule.
 */
const levelStyles = [
  ...HEADER_SIZES.map((size, level) => `.level${level} > summary { font-size: ${size}px; }`),
  ...BLOCK_SIZES.map((size, level) => `.level${level} { font-size: ${size}px; margin-left: 20px; }`),
].join('\n');

const STYLES = `
body { margin: 40px 20px 20px; font-family: sans-serif; line-height: 1.6; color: #222B36; background: #F5F6F8; }
h1 { margin: 0 0 20px; font-size: 26px; line-height: 1.4; }
summary { padding: 8px 0; font-size: 12px; font-weight: bold; list-style: none; cursor: pointer; }
summary::-webkit-details-marker { display: none; }
summary::before {
  content: "+"; display: inline-block; width: 14px; height: 14px; margin-right: 6px; border-radius: 3px;
  font: 14px/13px sans-serif; text-align: center; vertical-align: 1px; color: #FFFFFF; background: #1F6FEB;
}
details[open] > summary::before { content: "−"; }
details > div { margin-left: 20px; }
p { margin: 0 0 8px; white-space: pre-line; overflow-wrap: anywhere; }
${levelStyles}`;

/** The standards of a check point as a page of sections that open and close. Nothing in it is script. */
export const buildStandardsDocument = (checkPointName: string, items: StandardItem[]): string => {
  const groups = groupByParent(items);
  const top = groups.get('') ?? [];
  // A lone top section starts open. A leaf has no group, so the empty default in toSections ends
  // the recursion.
  const toSection = ({ id, name, content }: StandardItem, level: number): string => `
<details class="level${level}"${level === 0 && top.length === 1 ? ' open' : ''}>
<summary>${escapeHTML(name)}</summary>
<div><p>${escapeHTML(removeHTMLTag(content))}</p>${toSections(groups.get(String(id)), level + 1)}</div>
</details>`;
  const toSections = (group: StandardItem[] = [], level = 0) =>
    group.map(item => toSection(item, level)).join('');
  return `<!DOCTYPE html>
<html lang="zh-CN">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>详情</title>
<style>${STYLES}</style>
</head>
<body>
<h1>${escapeHTML(checkPointName)}质检标准</h1>${toSections(top)}
</body>
</html>`;
};
