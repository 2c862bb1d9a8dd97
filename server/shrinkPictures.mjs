import { rename, writeFile } from 'node:fs/promises';
import { parentPort } from 'node:worker_threads';
import Jimp from 'jimp-compact';

/** Wide enough for a card on the sharpest phones. */
const LONGER_SIDE = 320;

const shrink = async (source, target) => {
  const picture = await Jimp.read(source);
  const small = picture.scaleToFit(LONGER_SIDE, LONGER_SIDE).background(0xffffffff).quality(75);
  await writeFile(`${target}.part`, await small.getBufferAsync(Jimp.MIME_JPEG));
  await rename(`${target}.part`, target);
};

parentPort.on('message', async ({ source, target }) => {
  // What turns out to be no picture has no small one.
  await shrink(source, target).catch(() => {});
  parentPort.postMessage(target);
});
