import { once } from 'node:events';
import { existsSync, statSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { Worker } from 'node:worker_threads';
import { pathOf } from './objects';
import type { Records } from './records';

interface Picture {
  object: string;
  name: string;
}

const SHRINKABLE = ['.jpg', '.jpeg', '.png'];
const LARGE = 50_000;
const LONGEST_MS = 10_000;

const sizeOf = (path: string) => statSync(path, { throwIfNoEntry: false })?.size;

let thread: Worker | undefined;

/** In a thread of its own: to read a photo takes a second, in which nobody else would be answered. */
const shrink = async (source: string, target: string): Promise<void> => {
  thread ??= new Worker(join(__dirname, 'shrinkPictures.mjs'), { execArgv: [] });
  thread.unref();
  thread.postMessage({ source, target });
  await once(thread, 'message', { signal: AbortSignal.timeout(LONGEST_MS) }).catch(() => {
    // Some pictures end the thread and others keep it busy for ever; the next one gets another.
    thread?.terminate();
    thread = undefined;
  });
  // Empty, so that nobody tries in vain again.
  if (!existsSync(target)) await writeFile(target, '').catch(() => {});
};

const known = new Map<string, Promise<void>>();
let last = Promise.resolve();

/** A small version for lists, made once; the picture itself where that is small enough. */
export const smallPictureOf = async (records: Records, picture: Picture): Promise<Picture> => {
  const source = pathOf(records, picture.object);
  const size = sizeOf(source) ?? 0;
  if (size < LARGE || !SHRINKABLE.includes(extname(picture.name).toLowerCase())) return picture;
  const object = `${picture.object}.small`;
  const target = pathOf(records, object);
  if (sizeOf(target) === undefined) {
    if (!known.has(target)) {
      last = last.then(() => shrink(source, target));
      known.set(target, last);
    }
    // Behind many others the picture itself is there sooner.
    await Promise.race([known.get(target), setTimeout(LONGEST_MS, undefined, { ref: false })]);
  }
  return sizeOf(target) ? { object, name: 'small.jpg' } : picture;
};
