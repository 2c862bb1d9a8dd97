import { hasPassed } from '@/core/hasPassed';
import { findServer } from '@/core/http';
import { Latest } from '@/core/Latest';
import { holdsInput } from '@/core/openInput';
import { Retry } from '@/core/Retry';
import { storage } from '@/core/storage';
import { deviceEvents } from '@/platform/deviceEvents';
import { network } from '@/platform/network';
import { platform } from '@/platform/platform';
import { OfflineStateUtil } from './OfflineStateUtil';

const SETTLE_MS = 1500;
const LOOK_AGAIN_MS = 30_000;
const LONGEST_LOOK_MS = 60_000;
/** So much later an offer that was closed in a hurry is worth a second look. */
const ASK_AGAIN_MS = 4 * 60 * 60_000;

/** A suggestion to change the mode; its view lives on a higher floor. */
export interface ModeOverlay {
  /** Lets it show once more. */
  setShow(): void;
  /** Over a form that has just failed to be sent, its user goes on there. The title says what is so. */
  show(isOverForm?: boolean, title?: string): void;
  hide(): void;
  /** Hides it until it fits again. */
  takeBack(): void;
}

type Offer = 'toOffline' | 'toOnline';

let overlays: Record<Offer, ModeOverlay> | null = null;
let stopListening: (() => void) | null = null;

const looks = new Latest();
/** The phone tells of no change on a line that it takes for a good one. */
const nextLook = new Retry(() => NetWorkUtil.showOverlay(), LOOK_AGAIN_MS, LONGEST_LOOK_MS);
/** What a look was for that a newer one has overtaken. */
let isRefreshDue = false;
let formInNeed: string | null = null;
let armedAt = 0;

/** On a dead line the phone counts as connected, and nothing gets through; on an idle one the server is away. */
type Line = 'good' | 'idle' | 'dead' | 'none';
const LINES = { server: 'good', gateway: 'idle', nobody: 'dead' } as const;
const SERVER_AWAY = '服务器暂时无法访问，建议您进入离线模式！';
/** At the start nobody has asked the server yet. */
let lastLine: Line = 'none';

const findLine = async (isOnLine: boolean): Promise<Line> => {
  const { isConnected } = await network.fetch();
  if (!isConnected) return 'none';
  // In offline mode nothing else asks the server, and without a signal nothing could.
  return LINES[await findServer(!isOnLine || lastLine === 'none')];
};

const findOffer = (line: Line): Offer | null => {
  // Whoever only reads waits for a server that is away. A form has to be saved.
  const isInNeed = line !== 'idle' || formInNeed === storage.currentRouteName;
  if (OfflineStateUtil.isOnLine()) return line !== 'good' && isInNeed ? 'toOffline' : null;
  // What a form holds has to be saved or given up before the way back.
  return line === 'good' && !holdsInput() ? 'toOnline' : null;
};

export class NetWorkUtil {
  static isNetWorkConnected(callback: (isConnected: boolean) => void): void {
    if (platform.os === 'web') return callback(true);
    network.fetch().then(state => callback(state.isConnected));
  }

  static isWifi(callback: (isWifi: boolean) => void): void {
    network.fetch().then(state => callback(state.type.toLowerCase() === 'wifi'));
  }

  static useOverlays(views: NonNullable<typeof overlays>): void {
    overlays = views;
  }

  static setShow(): void {
    armedAt = Date.now();
    storage.setToOfflineIsShow(true);
    storage.setToOnlineIsShow(true);
  }

  static registNetWorkListener(): void {
    NetWorkUtil.setShow();
    stopListening?.();
    // Lifts and stairwells cut the signal for a moment; only what lasts counts.
    stopListening = network.subscribe(() => setTimeout(() => NetWorkUtil.showOverlay(), SETTLE_MS));
  }

  /**
   * To be told when a form has been sent, or can't read what it needs: an offer that its user has closed comes once
   * more. Else the form could be neither sent nor kept on a dead line, and all his work would stay here on a good one.
   */
  static suggestAgain(): void {
    if (OfflineStateUtil.isOnLine()) formInNeed = storage.currentRouteName;
    else overlays?.toOnline.setShow();
    NetWorkUtil.showOverlay(false);
  }

  /** To be told when the user comes back to the app, which can run for weeks and sleeps in between. */
  static comeBack(): void {
    if (hasPassed(ASK_AGAIN_MS, armedAt)) NetWorkUtil.setShow();
    NetWorkUtil.showOverlay(false);
  }

  /**
   * Suggests the other mode when the chosen one no longer fits. To be told whenever the mode, the network or what the
   * open forms hold may have changed.
   */
  static async showOverlay(refresh = true): Promise<void> {
    if (platform.os === 'web') return;
    isRefreshDue ||= refresh;
    const isNewest = looks.begin();
    const isOnLine = OfflineStateUtil.isOnLine();
    // Whoever has just gone offline isn't asked to come back, however late the answer is.
    const isPutOff = !storage.getToOnlineIsShow();
    const line = await findLine(isOnLine);
    if (!isNewest()) return;
    if (isOnLine !== OfflineStateUtil.isOnLine()) return NetWorkUtil.showOverlay(false);
    const staysIdle = line === 'idle' && lastLine === 'idle';
    lastLine = line;
    if (line === 'dead' || line === 'idle') nextLook.later();
    else nextLook.stop();
    const offer = findOffer(line);
    if (offer === 'toOffline') NetWorkUtil.offerOffline(line);
    else if (offer && !isPutOff) overlays?.toOnline.show();
    // What was offered to a form then still holds.
    else if (isOnLine && !staysIdle) NetWorkUtil.goOn();
    else if (!offer) overlays?.toOnline.takeBack();
    formInNeed = null;
    isRefreshDue = false;
  }

  private static offerOffline(line: Line): void {
    if (formInNeed !== null) overlays?.toOffline.setShow();
    const title = line === 'idle' ? SERVER_AWAY : undefined;
    overlays?.toOffline.show(formInNeed === storage.currentRouteName, title);
  }

  private static goOn(): void {
    overlays?.toOffline.hide();
    if (isRefreshDue) deviceEvents.emit('mainRefresh', {});
  }
}
