/*
 * Builds small Word and PDF documents in memory, without templates or files. makeDocx zips three
 * XML parts; makePdf writes the objects of one page as text and then the table of their positions.
 * Neither uses the current time, so equal input gives equal bytes.
 */
import { strToU8, zipSync } from 'fflate';

const RELATIONS = 'http://schemas.openxmlformats.org/package/2006/relationships';
const OFFICE = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships/officeDocument';
const MAIN_TYPE = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml';
const WORDS = 'http://schemas.openxmlformats.org/wordprocessingml/2006/main';

/** A text document that office programs open. */
export const makeDocx = (paragraphs: string[]): Buffer => {
  const body = paragraphs.map(text => `<w:p><w:r><w:t>${text}</w:t></w:r></w:p>`).join('');
  // The parts depend on each other's names: the relationship leads a reader to word/document.xml,
  // and the content types say what that part is. Moving the document means changing all three.
  const files = {
    '[Content_Types].xml': `<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/word/document.xml" ContentType="${MAIN_TYPE}"/></Types>`,
    '_rels/.rels': `<Relationships xmlns="${RELATIONS}"><Relationship Id="r1" Type="${OFFICE}" Target="word/document.xml"/></Relationships>`,
    'word/document.xml': `<w:document xmlns:w="${WORDS}"><w:body>${body}</w:body></w:document>`,
  };
  // The time of packing would give equal documents different bytes.
  const options = { mtime: '2024-01-01T00:00:00' };
  return Buffer.from(
    zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)])), options),
  );
};

/** Rectangles of a plan: left, bottom, width and height in points. */
const planLines = (rooms: number) => {
  // Three rooms are 160 points wide and start at 60, 220 and 380. Rounding down can leave a gap at
  // the right: seven rooms of 68 end at 536, not 540.
  const width = Math.floor(480 / rooms);
  const walls = Array.from({ length: rooms }, (_, room) => `${60 + room * width} 120 ${width} 320 re S`);
  return ['2 w 60 120 480 320 re S 60 280 480 1 re S', ...walls].join('\n');
};

/** A page in landscape with a title in plain letters and a floor plan. */
export const makePdf = (title: string, rooms: number): Buffer => {
  // Brackets and backslashes would end or escape the PDF string, so they are dropped: 'Plan (A)'
  // becomes 'Plan A'.
  const content = `${planLines(rooms)}\nBT /F1 18 Tf 60 470 Td (${title.replace(/[()\\]/g, '')}) Tj ET`;
  // An object's number is its place in this list plus one, and references such as "4 0 R" count on
  // it, so the order has to stay.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 600 520] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ];
  let text = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    // The length so far is the byte position only because the text is written as latin1, one byte
    // for each character. The first object starts at 9, right after the header line.
    const offset = text.length;
    text += `${index + 1} 0 obj\n${object}\nendobj\n`;
    // A table entry has to be exactly 20 bytes, hence the padding and the space before the line
    // break.
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const start = text.length;
  // The count is one higher than the objects because entry 0 is the head of the free list.
  text += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsets.join('')}`;
  text += `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${start}\n%%EOF\n`;
  return Buffer.from(text, 'latin1');
};
