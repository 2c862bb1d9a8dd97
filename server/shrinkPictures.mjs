import { readFile, rename, writeFile } from 'node:fs/promises';
import { parentPort } from 'node:worker_threads';
import Jimp from 'jimp-compact';

/** Wide enough for a card on the sharpest phones. */
const LONGER_SIDE = 320;

const MOST_PIXELS = 100_000_000;
const PNG = 0x89504e47;

/** A PNG of some kilobytes can unfold to gigabytes. Of two heads the second one counts. */
const isTooLarge = bytes => {
  if (bytes.readUInt32BE(0) !== PNG) return false;
  const depth = bytes[24] > 8 ? 2 : 1;
  const pixels = bytes.readUInt32BE(16) * bytes.readUInt32BE(20);
  return pixels * depth > MOST_PIXELS || bytes.includes('IHDR', 16);
};

const shrink = async (source, target) => {
  const bytes = await readFile(source);
  if (isTooLarge(bytes)) return;
  const picture = await Jimp.read(bytes);
  const small = picture.scaleToFit(LONGER_SIDE, LONGER_SIDE).background(0xffffffff).quality(75);
  await writeFile(`${target}.part`, await small.getBufferAsync(Jimp.MIME_JPEG));
  await rename(`${target}.part`, target);
};

parentPort.on('message', async ({ source, target }) => {
  // What turns out to be no picture has no small one.
  await shrink(source, target).catch(() => {});
  parentPort.postMessage(target);
});
