import { once } from 'node:events';
import { existsSync, statSync } from 'node:fs';
import { extname, join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { pathOf } from './objects';
import type { Records } from './records';

interface Picture {
  object: string;
  name: string;
}

const SHRINKABLE = ['.jpg', '.jpeg', '.png'];
const LARGE = 50_000;

let thread: Worker | undefined;

/** In a thread of its own: to read a photo takes a second, in which nobody else would be answered. */
const shrink = async (source: string, target: string): Promise<void> => {
  thread ??= new Worker(join(__dirname, 'shrinkPictures.mjs'), { execArgv: [] });
  thread.unref();
  thread.postMessage({ source, target });
  await once(thread, 'message').catch(() => {
    // A picture too large for it ends the thread; the next one gets another.
    thread = undefined;
  });
};

const known = new Map<string, Promise<void>>();
let last = Promise.resolve();

/** A small version for lists, made once; the picture itself where that is small enough. */
export const smallPictureOf = async (records: Records, picture: Picture): Promise<Picture> => {
  const source = pathOf(records, picture.object);
  const size = statSync(source, { throwIfNoEntry: false })?.size ?? 0;
  if (size < LARGE || !SHRINKABLE.includes(extname(picture.name).toLowerCase())) return picture;
  const object = `${picture.object}.small`;
  const target = pathOf(records, object);
  if (!existsSync(target)) {
    if (!known.has(target)) {
      last = last.then(() => shrink(source, target));
      known.set(target, last);
    }
    await known.get(target);
  }
  return existsSync(target) ? { object, name: 'small.jpg' } : picture;
};
