/*
 * Uploads picked files to a test server and checks what arrives, what is sent again and which
 * errors come out. `pick` writes a real file and describes it as a `PickedFile`; `uploads` counts
 * the requests that carried a file. Further tests look up the address of an uploaded file and
 * cancel a document before its turn.
 */
import { isServerAway } from '@/core/http';
import { storage } from '@/core/storage';
import { deviceEvents } from '@/platform/deviceEvents';
import { files } from '@/platform/files';
import type { Transfer } from '@/platform/http';
import { freshServer } from '../../server/testServer';
import {
  docUploadFileBlob,
  getBimFileImageUrl,
  getBimFileUrl,
  type PickedFile,
  upLoadFiles,
} from './attachment';

const server = freshServer('supervisor');
/**
 * Starts with 0, 138, 25 and repeats only after 251 bytes, so lost or swapped blocks would show in
 * the comparison. It is large enough for progress to be reported more than once.
 */
const PHOTO = Uint8Array.from({ length: 300_000 }, (_, index) => (index * 7919) % 251);

const pick = async (name: string, bytes: Uint8Array = PHOTO): Promise<PickedFile> => {
  const path = `${files.lastingRoot}/picked/${name}`;
  const file = await files.openWrite(path);
  await file.write(bytes);
  await file.close();
  // The key is the name, so a listener can tell by it which file an upload belongs to.
  return { name, path, length: bytes.length, md5: 'md5', randomKey: name };
};

/**
 * Requests for an operation code go to another path and are not counted.
 */
const uploads = async () =>
  (await server.control('log')).filter(({ path }: { path: string }) => path.startsWith('/trell/'));

it('gives back the same bytes under the address of an uploaded photo', async () => {
  const reports: number[] = [];
  let isFinished = false;
  // The event comes before the response is awaited, so handlers set here are in place in time for
  // the progress and the finish.
  const stop = deviceEvents.on('uploadProcessStart', (key: string, transfer: Transfer) => {
    expect(key).toBe('裂缝 #1.png');
    transfer.onProgress = sent => void reports.push(sent);
    transfer.onFinish = () => {
      isFinished = true;
    };
  });
  const [uploaded] = await upLoadFiles([await pick('裂缝 #1.png')]);
  // Ends the listening, or the check of the key above would run for the uploads of later tests
  // too.
  stop();
  expect(uploaded).toMatchObject({
    name: '裂缝 #1.png',
    extension: 'png',
    length: PHOTO.length,
    digest: 'md5',
  });
  expect(reports.length).toBeGreaterThan(1);
  expect(isFinished).toBe(true);
  const response = await fetch((await getBimFileImageUrl(uploaded.objectId)) ?? '');
  expect(response.headers.get('content-type')).toBe('image/png');
  expect(Buffer.from(await response.arrayBuffer()).equals(PHOTO)).toBe(true);
});

it('keeps the order of the files and sends again only what did not arrive', async () => {
  const picked = [await pick('1.png'), await pick('2.png', PHOTO.slice(0, 10)), await pick('3.png')];
  // One of the three uploads fails. They run side by side, so which one it hits is open; the
  // checks below only count.
  await server.control('faults', { path: '/trell', times: 1, body: { message: '空间不足' } });
  await expect(upLoadFiles(picked)).rejects.toThrow('上传失败：空间不足');
  // The call as a whole failed, yet the two files that arrived already know their `objectId`.
  expect(picked.filter(({ objectId }) => objectId)).toHaveLength(2);
  expect((await upLoadFiles(picked)).map(({ name }) => name)).toEqual(['1.png', '2.png', '3.png']);
  // Three requests in the first try and one in the second make four.
  expect(await uploads()).toHaveLength(4);
  await upLoadFiles(picked);
  // All three have an `objectId` by now, so the count stays at four.
  expect(await uploads()).toHaveLength(4);
});

it.each([
  ['a refused code', { path: '/tolvex/attachment/operationCode', status: 500 }, '数据获取失败|Internal'],
  ['an answer without a file', { path: '/trell', body: { message: 'success', data: {} } }, '上传失败！'],
  ['a page of a proxy', { path: '/trell', status: 502, body: '<html>' }, '服务器暂时无法访问'],
  ['a lost connection', { path: '/trell', drop: true }, ''],
])('fails on %s', async (_name, fault, message) => {
  await server.control('faults', fault);
  const picked = await pick('1.png');
  // The expected text is a pattern: a bar offers two wordings, and an empty one accepts whatever
  // message comes.
  await expect(upLoadFiles([picked])).rejects.toThrow(new RegExp(message));
  // A failed file must stay without an id, or the next try would skip it as uploaded.
  expect(picked.objectId).toBeUndefined();
});

it('tells when only the server of the photos is away', async () => {
  // The operation code is still handed out; only the path that takes the files answers 502.
  await server.control('faults', { path: '/trell', status: 502 });
  await expect(upLoadFiles([await pick('1.png')])).rejects.toThrow();
  expect(isServerAway()).toBe(true);
});

it('never shows an uploaded page as one of the server', async () => {
  const [page] = await upLoadFiles([await pick('index.html', Buffer.from('<script>alert(1)</script>'))]);
  const { headers } = await fetch((await getBimFileUrl(page.objectId)) ?? '');
  // With its own type the page would run its script in a browser; as a plain download it is only
  // saved.
  expect(headers.get('content-type')).toBe('application/octet-stream');
  expect(headers.get('content-disposition')).toMatch(/^attachment/);
});

it('answers nothing for an object of another tenant, an unknown one, and without a server', async () => {
  const [photo] = await upLoadFiles([await pick('1.png')]);
  // The ampersand must be encoded, or the server would see the id "o1" and a second parameter.
  expect(await getBimFileUrl('o1&x')).toBeNull();
  // The tenant is read from storage at each lookup, so the same photo is out of reach right after
  // the switch.
  storage.saveLastTenant(9002);
  expect(await getBimFileUrl(photo.objectId)).toBeNull();
  await server.control('faults', { path: '/tolvex', drop: true });
  // A lost connection ends in null as well; the lookup does not reject, and callers need no
  // `catch`.
  expect(await getBimFileUrl(photo.objectId)).toBeNull();
});

it('sends nothing for a document that was cancelled before its turn', async () => {
  const item = { isCancel: true };
  // The anchors matter: a cancellation during the upload brings a longer text, so this one proves
  // that it was stopped before the start.
  await expect(docUploadFileBlob(await pick('a.pdf'), 'code', { item })).rejects.toThrow(/^canceled!$/);
  expect(
    (await server.control('log')).filter(({ path }: { path: string }) => path.startsWith('/strova')),
  ).toEqual([]);
});
