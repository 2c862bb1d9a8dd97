/*
 * Keeps the screen on while a piece of work runs, under a tag of its own, so that overlapping
 * works don't release each other.
 */
import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

let lastTag = 0;

export const stayAwake = async <Result>(work: Promise<Result>): Promise<Result> => {
  lastTag += 1;
  const tag = `work${lastTag}`;
  const isAwake = activateKeepAwakeAsync(tag).catch(() => undefined);
  try {
    return await work;
  } finally {
    // The activation must have settled before the release, or it could take hold afterwards and
    // stay.
    await isAwake;
    deactivateKeepAwake(tag).catch(() => undefined);
  }
};
