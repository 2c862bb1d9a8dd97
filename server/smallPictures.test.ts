/*
 * Uploads files to a running server, asks for the address of each with or without a thumbnail, and
 * compares the bytes found there with those sent. A photo that can be shrunk must come back as a
 * much smaller JPEG, and whatever cannot must come back byte for byte. Each upload takes two
 * calls, since the code from the first is part of the path of the second, whose id then goes to
 * addressOf.
 */
import { randomBytes } from 'node:crypto';
import { encodePng } from './png';
import { freshServer } from './testServer';

const server = freshServer();

const upload = async (name: string, bytes: Buffer): Promise<string> => {
  const { data: code } = await server.ask('supervisor', 'POST', '/tolvex/attachment/operationCode', {
    name,
    length: bytes.length,
    digest: 'x',
  });
  const body = new FormData();
  body.append('uploaded_file', new Blob([new Uint8Array(bytes)]), name);
  const path = `/trell/v1/insecure/objects?operationCode=${code}`;
  return (await (await fetch(server.address + path, { method: 'POST', body })).json()).data.id;
};

const addressOf = async (objectId: string, size: string): Promise<string> =>
  (
    await server.ask(
      'supervisor',
      'GET',
      `/tolvex/attachment/attachment/url?objectId=${objectId}&thumbnail=${size}`,
    )
  ).data;

const read = async (address: string) => Buffer.from(await (await fetch(address)).arrayBuffer());

it('gives lists a small version of a photo, at an address that stays', async () => {
  // Noise hardly compresses, so these 360,000 bytes stay far above the 50,000 from which a picture
  // is shrunk.
  const photo = encodePng(400, randomBytes(400 * 300 * 3), 3);
  const id = await upload('a.png', photo);
  const address = await addressOf(id, 'true');
  const small = await read(address);
  expect([small.subarray(0, 3).toString('hex'), small.length < photo.length / 4]).toEqual(['ffd8ff', true]);
  expect(await addressOf(id, 'true')).toBe(address);
  for (const size of ['false', 'true&thumbnailSize=preview'])
    expect((await read(await addressOf(id, size))).equals(photo)).toBe(true);
});

/** Of 200 × 200 dots; its reader takes the memory for as many as it claims. */
const encodeBitmap = () => {
  // With its 120,000 bytes of dots the file passes the checks of size and name, so only its first
  // bytes can give it away.
  const head = Buffer.from('BM'.padEnd(54, '\0'), 'latin1');
  head.writeUInt32LE(54, 10);
  head.writeUInt32LE(40, 14);
  head.writeUInt32LE(200, 18);
  head.writeUInt32LE(200, 22);
  head.writeUInt16LE(1, 26);
  head.writeUInt16LE(24, 28);
  return Buffer.concat([head, randomBytes(200 * 200 * 3)]);
};

/**
 * The signature takes 8 bytes and the first head 25, so the second part begins with the same head
 * again.
 */
const withTwoHeads = (png: Buffer) => Buffer.concat([png.subarray(0, 33), png.subarray(8)]);

it.each([
  ['it is no picture', randomBytes(100_000)],
  ['it is of another kind than its name says', encodeBitmap()],
  ['its size is told twice', withTwoHeads(encodePng(400, randomBytes(400 * 300 * 3), 3))],
])('gives the file itself when %s', async (_, bytes) => {
  expect((await read(await addressOf(await upload('a.png', bytes), 'true'))).equals(bytes)).toBe(true);
});

it.each([
  // Three colours that take no place at all: its reader waits for their end.
  ['never ends', 'a.jpg', 'ffd8ffc00011080010001003010000020000030000ffda000c03010002000300003f00'],
  ['would fill the memory', 'a.png', '89504e470d0a1a0a0000000d494844520000ea600000ea600800000000'],
])('gives a picture that %s as it is, and the next one small', async (_name, name, head) => {
  // The noise lifts the file over 50,000 bytes; without it the file would be returned before its
  // content matters. The PNG claims 60,000 × 60,000 dots, beyond the limit of 100,000,000.
  const endless = Buffer.concat([Buffer.from(head, 'hex'), randomBytes(60_000)]);
  const timeout = AbortSignal.timeout.bind(AbortSignal);
  const clock = jest.spyOn(AbortSignal, 'timeout').mockImplementation(() => timeout(1000));
  expect((await read(await addressOf(await upload(name, endless), 'true'))).equals(endless)).toBe(true);
  clock.mockRestore();
  const photo = encodePng(400, randomBytes(400 * 300 * 3), 3);
  expect((await read(await addressOf(await upload('a.png', photo), 'true'))).length).toBeLessThan(
    photo.length / 4,
  );
});
