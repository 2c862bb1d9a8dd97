/*
 * Tests the storage below the routes, mostly without a server: objects kept as files, records,
 * requests that are repeated, and the readers of text and Word files. Each test works on Records
 * in a temporary folder of its own, which is closed and deleted afterwards.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { strToU8, zipSync } from 'fflate';
import { createToken } from './auth';
import { createServer } from './createServer';
import { requireReader } from './documents/readContent';
import { pathOf, saveObject } from './objects';
import { Records } from './records';
import { refuse } from './refuse';
import { workOnce } from './repeats';
import type { Call } from './routing';
import { seed } from './seed';

let records: Records;

beforeEach(() => {
  records = new Records(mkdtempSync(join(tmpdir(), 'domvale-storage-')));
});

afterEach(() => {
  records.close();
  rmSync(records.folder, { recursive: true });
});

// The same bytes give the same object, so the second call meets a file with 2 of its 5 bytes. That
// a file exists must not be enough to skip the writing.
it('makes whole what an earlier server has left half', () => {
  const bytes = Buffer.from('whole');
  const object = saveObject(records, bytes);
  writeFileSync(pathOf(records, object), 'wh');
  expect(saveObject(records, bytes)).toBe(object);
  expect(readFileSync(pathOf(records, object), 'utf8')).toBe('whole');
});

/**
 * User and repeat key are the same in every call, which makes workOnce take a second call for a
 * repetition of the first.
 */
const startCall = (): Call => {
  const headers = { authorization: `Bearer ${createToken(records, 7)}`, 'x-repeat-key': 'one' };
  const request = { method: 'POST', url: '/notes', headers, body: {} };
  return { records, request, reply: { header: () => {} } } as unknown as Call;
};

const listNotes = () =>
  records
    .of('notes')
    .list()
    .map(({ text }) => text);

it('stores all that a request changes, or nothing', () => {
  const call = startCall();
  records.of('notes').insert({ text: 'known' });
  expect(listNotes()).toEqual(['known']);
  // The note is inserted before end runs, so a failure there comes when something has already been
  // written.
  const add = (end: () => void) => () => {
    const { id } = records.of('notes').insert({ text: 'new' });
    end();
    return { id };
  };
  const fail = () => {
    throw new Error('The disk is full');
  };
  // The failed try must leave neither its note nor a remembered answer, or the next call with this
  // key would not do the work.
  expect(() => workOnce(call, add(fail))).toThrow('full');
  expect(listNotes()).toEqual(['known']);
  const answer = workOnce(
    call,
    add(() => {}),
  );
  // This work would throw if it ran; getting the first answer shows that it did not.
  expect(workOnce(call, add(fail))).toEqual(answer);
  expect(listNotes()).toEqual(['known', 'new']);
});

it('keeps what was noted before a refusal, such as a wrong password', () => {
  // Unlike the error of a full disk, a refusal is a finished answer, and what was written before
  // it stays.
  const work = () => {
    records.of('notes').insert({ text: 'wrong password' });
    return refuse(401, 'no');
  };
  expect(() => workOnce(startCall(), work)).toThrow('no');
  expect(listNotes()).toEqual(['wrong password']);
});

it('lists what was changed, removed and added since', () => {
  const notes = records.of('notes');
  for (const id of [3, 1, 5]) notes.insert({ id, text: `${id}` }, { projectId: id });
  // Listing before the changes matters: a list kept from here would show up as outdated below. The
  // order is that of the ids, not of insertion.
  expect(listNotes()).toEqual(['1', '3', '5']);
  notes.update(3, { text: 'changed' });
  notes.remove(5);
  notes.insert({ id: 2, text: '2' }, { projectId: 3 });
  expect(listNotes()).toEqual(['1', '2', 'changed']);
  // Note 3 was updated without naming its project and must still be found under it.
  expect(notes.list({ projectId: 3 }).map(({ id }) => id)).toEqual([2, 3]);
});

// The character 浇 is 6d47: after the mark fffe it is stored as 47 6d, after feff as 6d 47. The
// second case has no mark, and its first byte, bd, cannot begin a character in UTF-8.
it.each([
  ['UTF-8', Buffer.from('浇筑令')],
  ['the code of older programs', Buffer.from('bdbdd6fec1ee', 'hex')],
  ['UTF-16', Buffer.from('fffe476d517be44e', 'hex')],
  ['UTF-16 the other way round', Buffer.from('feff6d477b514ee4', 'hex')],
])('reads a text in %s', (_, bytes) => {
  const file = { name: '浇筑令.txt', object: saveObject(records, bytes) };
  expect(requireReader(file.name)({ records } as Call, file)).toEqual({ kind: 'text', text: '浇筑令' });
});

/**
 * A Word file is a zip; this one holds just the part with the text, without even an outer element
 * around the paragraphs.
 */
const readWord = (text: string) => {
  const bytes = Buffer.from(zipSync({ 'word/document.xml': strToU8(text) }));
  const file = { name: '方案.docx', object: saveObject(records, bytes) };
  return requireReader(file.name)({ records } as Call, file);
};

it('reads of a Word file what its readers see', () => {
  const paragraphs = [
    '<w:pPr><w:tabs><w:tab w:val="right" w:pos="8000"/></w:tabs></w:pPr><w:t>目录</w:t><w:tab/><w:instrText>PAGEREF _Toc1</w:instrText><w:t>1</w:t>',
    '<w:del><w:delText>C25</w:delText></w:del><w:ins><w:t xml:space="preserve">C30 </w:t></w:ins><w:br/><w:t>P6</w:t>',
    '<w:moveFrom w:id="1"><w:t>旧</w:t></w:moveFrom><w:moveTo w:id="2"><w:t>新</w:t></w:moveTo>',
    // Of a blank line that was moved only its end is marked.
    '<w:pPr><w:rPr><w:moveFrom w:id="3"/></w:rPr></w:pPr>',
    // A text box has paragraphs of its own, in two forms.
    '<mc:Choice><w:p><w:t>注意</w:t></w:p></mc:Choice><mc:Fallback><w:p><w:t>注意</w:t></w:p></mc:Fallback><w:t>正文</w:t>',
    '<w:t>合格</w:t><w:sym w:font="Wingdings 2" w:char="0052"/><w:t> OK 不合格</w:t><w:sym w:font="Wingdings" w:char="F0A8"/>',
    // Typed as a letter, and drawn by its font.
    '<w:r><w:rPr><w:rFonts w:ascii="Wingdings 2"/></w:rPr><w:t>R</w:t></w:r><w:r><w:t>R</w:t></w:r><w:sym w:font="Symbol" w:char="F0B1"/><w:t>5</w:t><w:sym w:font="Webdings" w:char="F061"/>',
    '<w:r><w:drawing><pic:pic xmlns:pic="p"/></w:drawing></w:r><w:t>裂缝</w:t>',
  ];
  const text = paragraphs.map(content => `<w:p>${content}</w:p>`).join('');
  expect(readWord(text)).toEqual({
    kind: 'pages',
    paragraphs: [
      '目录\t1',
      'C30 \nP6',
      '新',
      '',
      '注意',
      '正文',
      '合格☑ OK 不合格☐',
      '☑R±5�',
      '［图片］裂缝',
    ],
  });
});

// The mark that stands for a picture does not count as text.
it('refuses a Word file that holds only photos', () => {
  expect(() => readWord('<w:p><w:r><w:drawing><pic:pic xmlns:pic="p"/></w:drawing></w:r></w:p>')).toThrow(
    '没有文字',
  );
});

it.each([
  ['at its beginning', 0],
  ['further in', 40_000],
])('names a data file that is damaged %s', async (_, start) => {
  seed(records);
  // Closed before its file is overwritten; afterEach closes it once more, which must do no harm.
  records.close();
  const file = join(records.folder, 'server.db');
  const bytes = readFileSync(file);
  // The last 40,000 bytes stay whole, so the file must exceed 80,000 for the second case to damage
  // anything. That case leaves the beginning readable, so the damage has to be found beyond it.
  writeFileSync(file, bytes.fill('x', start, bytes.length - 40_000));
  await expect(createServer({ dataFolder: records.folder })).rejects.toThrow(file);
});
