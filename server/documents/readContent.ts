import { readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { TextDecoder } from 'node:util';
import { strFromU8, type UnzipFileInfo, unzipSync } from 'fflate';
import { signAddress } from '../objects';
import { refuse } from '../refuse';
import type { Call } from '../routing';

/** What the document page shows of a file. */
export type DocContent =
  | { kind: 'picture'; address: string }
  | { kind: 'text'; text: string }
  | { kind: 'pages'; paragraphs: string[] };

interface File {
  name: string;
  object: string;
}

type Read = (call: Call, file: File) => DocContent;

const readBytes = ({ records }: Call, { object }: File) =>
  readFileSync(join(records.folder, 'objects', object));

const showPicture: Read = (call, { object, name }) => ({
  kind: 'picture',
  address: signAddress(call.request, object, name),
});

const LONGEST_TEXT = 20 * 1024 * 1024;
const refuseLong = () => refuse(400, '文件太大，无法在线预览');

/** Old editors call these two "Unicode", and begin a text with a mark. */
const MARKED: Record<string, string | undefined> = { fffe: 'utf-16le', feff: 'utf-16be' };

/** Older programs save Chinese texts in a code of their own, which is no valid UTF-8. */
const decode = (bytes: Buffer): string => {
  try {
    const code = MARKED[bytes.toString('hex', 0, 2)] ?? 'utf-8';
    return new TextDecoder(code, { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('gb18030').decode(bytes);
  }
};

const showText: Read = (call, file) => {
  const bytes = readBytes(call, file);
  return bytes.length > LONGEST_TEXT ? refuseLong() : { kind: 'text', text: decode(bytes) };
};

/** The last one last: what it gives is no entity. */
const ENTITIES = [
  ['&lt;', '<'],
  ['&gt;', '>'],
  ['&quot;', '"'],
  ['&apos;', "'"],
  ['&amp;', '&'],
];

/** What Word's picture fonts draw for a letter: ticks and their boxes, and what stands beside numbers. */
const SIGNS: Record<string, Record<string, string | undefined> | undefined> = {
  Wingdings: { o: '☐', q: '☐', r: '☐', '¨': '☐', û: '✗', ü: '✓', ý: '☒', þ: '☑' },
  'Wingdings 2': { O: '✗', P: '✓', Q: '☒', R: '☑', S: '☒', T: '☒', '£': '☐' },
  Symbol: { F: 'Φ', f: 'φ', '£': '≤', '°': '°', '±': '±', '³': '≥', '´': '×', Ö: '√' },
};

/** Word can also keep such a letter F000 higher. One that isn't known here still leaves a mark. */
const showSigns = (text: string, font: string): string =>
  text.replace(/[!-ÿ\uF000-\uF0FF]/g, letter => {
    const sign = SIGNS[font]?.[String.fromCharCode(letter.charCodeAt(0) % 256)];
    return sign ?? (letter < '\uF000' ? letter : '\uFFFD');
  });

const readSign = (tag: string): string => {
  const [, font = '', code = ''] = /w:font="([^"]*)" w:char="\w\w(\w\w)"/.exec(tag) ?? [];
  return showSigns(String.fromCharCode(Number.parseInt(`F0${code}`, 16)), font);
};

const PICTURE = '［图片］';

/** What a tag adds to the words. Deleted words and the commands of a table of contents have tags of their own. */
const wordsOf = (part: string, font: string): string => {
  if (/^[wm]:t[ >]/.test(part)) return showSigns(part.slice(part.indexOf('>') + 1), font);
  if (/^w:tab ?\//.test(part)) return '\t';
  if (part.startsWith('w:sym ')) return readSign(part);
  if (/^(pic:pic|v:imagedata)[ >]/.test(part)) return PICTURE;
  return /^w:(br|cr)[ /]/.test(part) ? '\n' : '';
};

const decodeEntities = (text: string): string =>
  text.includes('&')
    ? ENTITIES.reduce((known, [entity, sign]) => known.replaceAll(entity, sign), text)
    : text;

/** What stands there a second time: where it was moved from, and for programs that don't know its newer form. */
const REPEATED = /^\/?(w:moveFrom|mc:Fallback)( [^>]*[^/>])?>/;

/** Reads on from each tag to the next: a search to its end would read the rest of a broken file again and again. */
const readParagraphs = (xml: string): string[] => {
  const paragraphs: string[] = [];
  let words = '';
  let font = '';
  let isRepeated = false;
  for (const part of xml.split('<')) {
    if (REPEATED.test(part)) isRepeated = !part.startsWith('/');
    if (isRepeated) continue;
    if (/^w:r[ >]/.test(part)) font = '';
    [, font = font] = /^w:rFonts .*w:ascii="([^"]*)/.exec(part) ?? [];
    words += wordsOf(part, font);
    if (!part.startsWith('/w:p>')) continue;
    paragraphs.push(decodeEntities(words));
    words = '';
  }
  return paragraphs;
};

const WORDS = 'word/document.xml';

const unpackWords = (bytes: Uint8Array): Uint8Array => {
  let size: number | undefined;
  const filter = ({ name, originalSize }: UnzipFileInfo) => {
    // An archive can name the same file thousands of times.
    const isFirst = name === WORDS && size === undefined;
    if (isFirst) size = originalSize;
    return isFirst && originalSize <= LONGEST_TEXT;
  };
  try {
    const words = unzipSync(bytes, { filter })[WORDS];
    if (words) return words;
  } catch {
    // No archive, or half of one.
  }
  return size && size > LONGEST_TEXT ? refuseLong() : refuse(400, '文件已损坏，无法在线预览');
};

/** The words, and where pictures stand: these and tables need an office program. */
const showPages: Read = (call, file) => {
  const paragraphs = readParagraphs(strFromU8(unpackWords(readBytes(call, file))));
  return paragraphs.some(words => words.replaceAll(PICTURE, '').trim())
    ? { kind: 'pages', paragraphs }
    : refuse(400, '文件中没有文字，无法在线预览');
};

const READERS: Record<string, Read | undefined> = {
  '.png': showPicture,
  '.jpg': showPicture,
  '.jpeg': showPicture,
  '.gif': showPicture,
  '.webp': showPicture,
  '.txt': showText,
  '.docx': showPages,
};

/** The app offers any other file to the programs on the phone. */
export const requireReader = (name: string): Read =>
  READERS[extname(name).toLowerCase()] ?? refuse(400, '此类文件无法在线预览');
