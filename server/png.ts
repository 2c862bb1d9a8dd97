/*
 * Packs raw pixels into a PNG with eight bits a channel: `encodePng` lays out header and rows, and
 * `chunk` frames each part with its length and checksum.
 */
import { crc32, deflateSync } from 'node:zlib';

const chunk = (type: string, data: Buffer) => {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const sum = Buffer.alloc(4);
  // The sum covers type and data, the length before it the data alone.
  sum.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, sum]);
};

/** One byte a pixel for grey, three for colours. */
export const encodePng = (width: number, pixels: Uint8Array, channels: 1 | 3 = 1): Buffer => {
  const rowLength = width * channels;
  // Pixels must fill whole rows: 5280 grey ones at width 120 give 44.
  const height = pixels.length / rowLength;
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header[8] = 8;
  header[9] = channels === 3 ? 2 : 0;
  // The 0 before each row says that its bytes are stored unfiltered.
  const rows = Array.from({ length: height }, (_, y) =>
    Buffer.concat([Buffer.from([0]), pixels.subarray(y * rowLength, (y + 1) * rowLength)]),
  );
  return Buffer.concat([
    Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(Buffer.concat(rows))),
    chunk('IEND', Buffer.alloc(0)),
  ]);
};
