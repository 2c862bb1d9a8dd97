import { BASE_URL } from './config';
import { DateUtil } from './DateUtil';
import { storage } from './storage';

/** What the app's server tells of itself in the headers of its answers. They hold for its address. */
interface ServerFacts {
  address: string;
  knowsRepeatKeys: boolean;
  /** By how much its clock is ahead of this device's. */
  aheadMs: number;
}

const KEY = 'serverFacts';
/** Its answers name whole seconds, and take their time. */
const SAME_TIME_MS = 3000;
/** Records are dated by other machines than those that write its headers. */
const CLOCKS_APART_MS = 120_000;

const read = (): ServerFacts => {
  const facts: ServerFacts | undefined = storage.getItem(KEY);
  return facts?.address === BASE_URL ? facts : { address: BASE_URL, knowsRepeatKeys: false, aheadMs: 0 };
};

/** Nobody sets the timer. While the phone sleeps, only its clock goes on. */
const aheadOfTimer = () => Date.now() - performance.now();
/** When the server told its time the last time, or the app began. */
let aheadBefore = aheadOfTimer();

export const learnServerFacts = ({ headers }: { headers: { get(name: string): string | null } }): void => {
  const known = read();
  const time = Date.parse(headers.get('date') ?? '');
  if (!Number.isNaN(time)) aheadBefore = aheadOfTimer();
  const aheadMs = Number.isNaN(time) ? known.aheadMs : time - Date.now();
  const knowsRepeatKeys = headers.get('x-repeat-key') !== null;
  const hasSameTime = Math.abs(aheadMs - known.aheadMs) < SAME_TIME_MS;
  if (hasSameTime && knowsRepeatKeys === known.knowsRepeatKeys) return;
  storage.setItem(KEY, { address: BASE_URL, knowsRepeatKeys, aheadMs });
};

/** Whether the server does work that comes twice under one key only once, so that nobody has to look for it. */
export const knowsRepeatKeys = (): boolean => read().knowsRepeatKeys;

/** Whoever puts back a clock that was ahead of the server's puts it right. */
const findDifference = (): number => {
  const { aheadMs } = read();
  const isPutRight = aheadMs < 0 && aheadOfTimer() - aheadBefore < aheadMs / 2;
  return isPutRight ? 0 : aheadMs;
};

/** By the server's clock, some seconds early rather than late. */
export const serverNow = (): number => Date.now() + findDifference() - SAME_TIME_MS;

const DAY_MS = 86_400_000;

/**
 * Whether a record was surely there before a request that went out at `since`, by the server's clock. One that tells
 * only its day may have been made at the end of it.
 */
export const wasBefore = (time: unknown, since: number): boolean =>
  DateUtil.toTime(time) + (DateUtil.isDay(time) ? DAY_MS : 0) < since - CLOCKS_APART_MS;
