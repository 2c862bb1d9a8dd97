import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, statSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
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

let reader: ChildProcess | undefined;

const startReader = () => {
  const started = fork(join(__dirname, 'shrinkPictures.mjs'), { execArgv: [] });
  // It ends with the server, and keeps nobody waiting for that.
  started.unref();
  started.channel?.unref();
  const end = () => void started.kill('SIGKILL');
  process.once('exit', end);
  started.once('exit', () => {
    process.off('exit', end);
    if (reader === started) reader = undefined;
  });
  return started;
};

/** In a process of its own: to read a photo takes a second, and some are made to take all memory. */
const shrink = async (source: string, target: string): Promise<void> => {
  reader ??= startReader();
  const answer = new AbortController();
  const signal = AbortSignal.any([answer.signal, AbortSignal.timeout(LONGEST_MS)]);
  const ended = once(reader, 'exit', { signal }).then(() => Promise.reject(new Error('Ended by a picture')));
  const done = once(reader, 'message', { signal });
  reader.send({ source, target });
  await Promise.race([done, ended]).catch(() => {
    // Some pictures end it and others keep it busy for ever; the next one gets another.
    reader?.kill('SIGKILL');
    reader = undefined;
  });
  answer.abort();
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
