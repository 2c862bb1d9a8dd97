import { DateUtil } from '@/core/DateUtil';
import { hasPassed } from '@/core/hasPassed';
import { serverNow } from '@/core/serverFacts';
import { sleep } from '@/core/sleep';
import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { countTaps } from '@/platform/tapEcho';
import { renewCopies } from '../billDownloads/billRecords';
import { BasicInfoManager } from './BasicInfoManager';
import { findCachedTime } from './basicDataFlag';

/** By then the first pages have what they need. */
const FIRST_PAGES_MS = 20_000;
/** Whoever has not touched the screen for so long is reading, and his last request has been answered. */
const REST_MS = 3000;
/** The signal can come and go many times an hour, and what got no answer may never get one. */
const GAPS_AGAIN_MS = 60 * 60 * 1000;

let planned: ReturnType<typeof setTimeout> | undefined;
let isKeeping = false;
let isWanted = true;
/** By project. */
const lastRuns = new Map<string, number>();

/** Lets each request wait until the user rests: a weak line is all his. */
const whileResting = () => {
  let taps = -1;
  return async () => {
    while (taps !== countTaps()) {
      taps = countTaps();
      await sleep(REST_MS);
    }
    if (!isWanted || !OfflineStateUtil.isOnLine()) throw new Error('Not now');
  };
};

const isCachedToday = async () => {
  const today = DateUtil.formatDate(serverNow(), 'yyyy-M-d ');
  return !!(await findCachedTime())?.startsWith(today);
};

const mayFillGaps = (projectId: string) => hasPassed(GAPS_AGAIN_MS, lastRuns.get(projectId) ?? 0);

/** The enterprise portal has no project, and nothing to do without a network. */
const isInProject = () => storage.isLogin() && !storage.isEnterprisePortal();

const keep = async (): Promise<void> => {
  if (isKeeping || !isWanted || !isInProject() || !OfflineStateUtil.isOnLine()) return;
  const projectId = storage.loadProject();
  isKeeping = true;
  try {
    const manager = new BasicInfoManager();
    if (!(await isCachedToday()) || (mayFillGaps(projectId) && (await manager.hasGaps()))) {
      try {
        await manager.downloadBasicInfo(undefined, whileResting());
        lastRuns.set(projectId, Date.now());
      } finally {
        // A list that can't be had doesn't keep the copies away.
        await renewCopies(whileResting()).catch(() => undefined);
      }
    }
    if (await manager.hasOpenStandards()) await manager.downloadStandards(whileResting());
  } catch {
    // Nobody has asked for it. It is tried again with the next change of the network, or at the next start.
  } finally {
    isKeeping = false;
  }
  // The user has gone on to another one meanwhile.
  if (projectId !== storage.loadProject()) keepBasicData();
};

/**
 * Takes along once a day what work without a network needs, and looks after the bills that are here. The signal goes
 * whether or not somebody has thought of that.
 */
export const keepBasicData = (): void => {
  if (platform.os === 'web') return;
  clearTimeout(planned);
  planned = setTimeout(keep, FIRST_PAGES_MS);
};

/** The user asks for the data himself, and watches how they come. To be told when that has ended by what it answers. */
export const stopKeeping = (): (() => void) => {
  clearTimeout(planned);
  isWanted = false;
  return () => {
    isWanted = true;
  };
};
