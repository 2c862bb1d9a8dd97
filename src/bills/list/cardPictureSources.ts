import type { BillFile } from '@/core/billTypes';
import { sleep } from '@/core/sleep';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { takeTurns } from '@/services/bills/takeTurns';
import { findThumbnail, knownThumbnail } from '@/ui/pictures/findThumbnail';
import { findDownloaded, type PictureSource, thumbnailSources } from '@/ui/pictures/pictureSources';

const ATTEMPTS = 4;

/** Phones open five or six lines to a server. The pictures take some, too, and the user may wait for a bill. */
const LINES = 2;
let count = 0;

/** On a weak signal some answers never come: the next picture doesn't wait for them. */
const LONGEST_TURN_MS = 2000;

/**
 * The server makes the small picture only after the upload, so the first answers may be empty. Cards that were scrolled
 * away before their turn ask nothing.
 */
const lookUp = async (objectId: string, isWanted: () => boolean): Promise<string | null> => {
  count += 1;
  const line = `thumbnails ${count % LINES}`;
  for (let attempt = 1; ; attempt += 1) {
    let answer: Promise<string | null> | null = null;
    await takeTurns(line, async () => {
      answer = isWanted() ? findThumbnail(objectId) : null;
      await Promise.race([answer, sleep(LONGEST_TURN_MS)]);
    });
    const address = await answer;
    if (address || attempt === ATTEMPTS || !isWanted()) return address;
    await sleep(1000 * attempt + 10);
  }
};

/** Where a card finds its picture, one place after the other. It is made anew whenever it scrolls into view. */
export const cardPictureSources = (files?: BillFile[] | null): PictureSource[] => {
  const file = files?.[0];
  if (!file) return [];
  const { objectId } = file;
  if (!objectId || !OfflineStateUtil.isOnLine()) return thumbnailSources(file);
  return [
    knownThumbnail(objectId) ?? (() => findDownloaded(objectId)),
    isWanted => lookUp(objectId, isWanted),
  ];
};
