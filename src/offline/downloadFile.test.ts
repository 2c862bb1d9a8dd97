/*
 * Downloads seven bytes of text from data URLs over a file that already exists, and checks when
 * they may take its place.
 */
import { files } from '@/platform/files';
import { downloadFile } from './downloadFile';
import { freshProject } from './testDevice';

freshProject();

// "content" has 7 bytes, so a size of 7 fits and 844 does not.
it.each([
  ['a sign-in page in place of a document', 'text/html;charset=utf-8', 'plan.docx', {}, false],
  ['a document that is a page', 'text/html', 'plan.html', {}, true],
  ['a document of another length', 'application/pdf', 'plan.pdf', { size: 844 }, false],
  ['a whole document', 'application/pdf', 'plan.pdf', { size: 7 }, true],
  ['a notice in place of a photo', 'application/json', 'photo.png', { isPicture: true }, false],
  ['a photo', 'image/jpeg', 'photo.png', { isPicture: true }, true],
  ['a photo of a store without types', 'application/octet-stream', 'photo.png', { isPicture: true }, true],
])('takes %s for what it is', async (_, type, name, expected, isKept) => {
  const to = `${files.cacheRoot}/${name}`;
  // Shows whether a refused download leaves the earlier file untouched.
  await files.writeText(to, 'the last one');
  const { promise } = downloadFile({ url: `data:${type},content`, to, everyPercent: 100, ...expected });
  // A refusal rejects; only what then lies on the disk is judged.
  await promise.catch(() => undefined);
  expect(await files.readText(to)).toBe(isKept ? 'content' : 'the last one');
  // The partial file is moved on success and removed after a refused answer.
  expect((await files.list(files.cacheRoot)).map(entry => entry.name)).not.toContain(`${name}.part`);
});
