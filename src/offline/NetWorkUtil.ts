import { hasPassed } from '@/core/hasPassed';
import { findServer, isServerAway, type Met } from '@/core/http';
import { Latest } from '@/core/Latest';
import { holdsInput } from '@/core/openInput';
import { Retry } from '@/core/Retry';
import { storage } from '@/core/storage';
import { deviceEvents } from '@/platform/deviceEvents';
import { network } from '@/platform/network';
import { platform } from '@/platform/platform';
import { isInKeptForm } from './keptForms';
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
  /** Hides it until it fits again; over a form it stays. */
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
/** How often in a row a form has met a gateway instead of the server. */
let vainTries = { form: '', count: 0 };
let armedAt = 0;

const SERVER_AWAY = '服务器暂时无法访问，建议您进入离线模式！';
/** Without a signal that is nobody, and at the start nobody has asked the server yet. */
let lastMet: Met = 'nobody';

/** Others may well answer, but not the server for the form in front. */
const isFormInVain = () => vainTries.count > 1 && vainTries.form === storage.currentRouteName;

const findMet = async (isOnLine: boolean): Promise<Met> => {
  const { isConnected } = await network.fetch();
  if (!isConnected) return 'nobody';
  // In offline mode nothing else asks the server, and without a signal nothing could.
  const met = await findServer(!isOnLine || lastMet === 'nobody');
  return met === 'server' && isOnLine && isFormInVain() ? 'gateway' : met;
};

const findOffer = (met: Met): Offer | null => {
  const isInNeed = formInNeed === storage.currentRouteName;
  // What a form holds has to be saved or given up before the way back, unless it can't be saved here.
  if (!OfflineStateUtil.isOnLine())
    return met === 'server' && (isInNeed || !holdsInput()) ? 'toOnline' : null;
  // Whoever only reads waits for a server that is away, and so does what only the server can take.
  const canGoOn = met === 'nobody' && (isInKeptForm() || !holdsInput());
  return met !== 'server' && (isInNeed || canGoOn) ? 'toOffline' : null;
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
   * Over input the way back is offered only if the form `needsOtherMode`.
   */
  static suggestAgain(needsOtherMode = true): void {
    if (needsOtherMode) formInNeed = storage.currentRouteName;
    if (!OfflineStateUtil.isOnLine()) overlays?.toOnline.setShow();
    NetWorkUtil.showOverlay(false);
  }

  /** To be told how each try to send a form has ended that can also be kept on the phone. */
  static noteTry(): void {
    const form = storage.currentRouteName;
    const before = form === vainTries.form ? vainTries.count : 0;
    vainTries = { form, count: isServerAway() ? before + 1 : 0 };
  }

  /** To be told when the user comes back to the app, which can run for weeks and sleeps in between. */
  static comeBack(): void {
    const isLongAgo = hasPassed(ASK_AGAIN_MS, armedAt);
    if (isLongAgo) NetWorkUtil.setShow();
    NetWorkUtil.showOverlay(isLongAgo);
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
    const met = await findMet(isOnLine);
    if (!isNewest()) return;
    if (isOnLine !== OfflineStateUtil.isOnLine()) return NetWorkUtil.showOverlay(false);
    // Uploads, downloads and the replay wait for that, whoever has asked.
    isRefreshDue ||= met === 'server' && lastMet !== 'server';
    lastMet = met;
    if (met === 'server') nextLook.stop();
    else nextLook.later();
    const offer = findOffer(met);
    if (offer === 'toOffline') NetWorkUtil.offerOffline(met);
    else if (offer && !isPutOff) overlays?.toOnline.show();
    else if (isOnLine && met === 'server') NetWorkUtil.goOn();
    else if (!offer) overlays?.[isOnLine ? 'toOffline' : 'toOnline'].takeBack();
    // What could not be saved offline needs the server also when that is back later.
    if (isOnLine || formInNeed !== storage.currentRouteName) formInNeed = null;
    isRefreshDue = false;
  }

  private static offerOffline(met: Met): void {
    if (formInNeed !== null) overlays?.toOffline.setShow();
    const title = met === 'gateway' ? SERVER_AWAY : undefined;
    overlays?.toOffline.show(formInNeed === storage.currentRouteName, title);
  }

  private static goOn(): void {
    overlays?.toOffline.hide();
    if (isRefreshDue) deviceEvents.emit('mainRefresh', {});
  }
}
