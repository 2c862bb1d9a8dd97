/*
 * Runs `unzip` on real archives made in memory and saved to the cache folder. Beside the content
 * that comes out, the tests check that a refused archive leaves nothing behind. The archive lies
 * in the same folder that it is unpacked into, so its own name is part of the expected lists.
 */
import { randomBytes } from 'node:crypto';
import { readFile, writeFile } from 'node:fs/promises';
import { strToU8, zipSync } from 'fflate';
import { files } from './files';
import { unzip } from './unzip';

const folder = `${files.cacheRoot}/unzip`;
const archive = `${folder}/pkg.zip`;

const save = async (bytes: Uint8Array) => {
  // What an earlier case unpacked would otherwise show up in `listNames`.
  await files.unlink(folder);
  await files.mkdir(folder);
  await writeFile(archive, bytes);
};

const listNames = async () => (await files.list(folder)).map(({ name }) => name);

it.each([
  ['stored', 0],
  ['deflated', 6],
] as const)('unpacks %s entries larger than a chunk, byte by byte', async (_, level) => {
  // 3.4 million bytes make 26 chunks of 131,072 when stored. The random ends hardly shrink, so the
  // deflated entry spans several chunks too.
  const bytes = Buffer.concat([randomBytes(700_000), Buffer.alloc(2_000_000, '楼'), randomBytes(700_000)]);
  await save(zipSync({ pkg: { 'scene.bin': bytes, 'inner/空.txt': new Uint8Array() } }, { level }));
  await unzip(archive, folder);
  expect(bytes.equals(await readFile(`${folder}/pkg/scene.bin`))).toBe(true);
  expect(await files.readText(`${folder}/pkg/inner/空.txt`)).toBe('');
});

it.each([
  ['an archive cut off', zipSync({ pkg: { 'a.bin': randomBytes(5000) } }).subarray(0, 4000), '已损坏'],
  ['an error page in its place', strToU8('<html>502 Bad Gateway</html>'.repeat(10)), '已损坏'],
  ['an empty file', new Uint8Array(), '已损坏'],
  [
    'an entry that climbs out',
    zipSync({ 'pkg/a.txt': strToU8('a'), 'pkg/../../b.txt': strToU8('b') }),
    '非法',
  ],
  ['an absolute entry', zipSync({ '/etc/b.txt': strToU8('b') }), '非法'],
  ['an entry of another system', zipSync({ 'pkg\\..\\..\\b.txt': strToU8('b') }), '非法'],
])('refuses %s and writes nothing', async (_, bytes, message) => {
  await save(bytes);
  await expect(unzip(archive, folder)).rejects.toThrow(message);
  expect(await listNames()).toEqual(['pkg.zip']);
});

it('unpacks one folder of the archive, and refuses an archive without it', async () => {
  await save(zipSync({ 'pkg/a.txt': strToU8('a'), 'other/b.txt': strToU8('b') }));
  // Refused before anything is written, so the next call starts with a folder that holds just the
  // archive.
  await expect(unzip(archive, folder, 'missing')).rejects.toThrow('已损坏');
  await unzip(archive, folder, 'pkg');
  expect((await listNames()).sort()).toEqual(['pkg', 'pkg.zip']);
});

it('refuses damaged content', async () => {
  const bytes = zipSync({ 'a.txt': strToU8('一二三四五六七八九十'.repeat(500)) });
  // The entry's header takes 30 bytes and its name 5, so these bytes lie in the packed content.
  // The index stays whole, and the damage shows only during unpacking.
  bytes.fill(255, 40, 60);
  await save(bytes);
  await expect(unzip(archive, folder)).rejects.toThrow('已损坏');
});
