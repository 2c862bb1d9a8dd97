import { readFile, rename, writeFile } from 'node:fs/promises';
import Jimp from 'jimp-compact';

/** Wide enough for a card on the sharpest phones. */
const LONGER_SIDE = 320;

const MOST_PIXELS = 100_000_000;
const JPEG = 0xffd8ff;
const PNG = 0x89504e47;

/**
 * Some kilobytes can unfold to gigabytes. The reader of JPEGs has a limit of its own; of a PNG's two heads the second
 * one counts, and an interlaced one is unfolded before it is looked at.
 */
const isSafe = bytes => {
  if (bytes.readUIntBE(0, 3) === JPEG) return true;
  if (bytes.readUInt32BE(0) !== PNG) return false;
  const depth = bytes[24] > 8 ? 2 : 1;
  const pixels = bytes.readUInt32BE(16) * bytes.readUInt32BE(20);
  const isInterlaced = bytes[28] !== 0;
  return pixels * depth <= MOST_PIXELS && !isInterlaced && !bytes.includes('IHDR', 16);
};

const shrink = async (source, target) => {
  const bytes = await readFile(source);
  if (!isSafe(bytes)) return;
  const picture = await Jimp.read(bytes);
  const small = picture.scaleToFit(LONGER_SIDE, LONGER_SIDE).background(0xffffffff).quality(75);
  await writeFile(`${target}.part`, await small.getBufferAsync(Jimp.MIME_JPEG));
  await rename(`${target}.part`, target);
};

process.on('message', async ({ source, target }) => {
  // What turns out to be no picture has no small one.
  await shrink(source, target).catch(() => {});
  process.send(target);
});
