import { storage } from '@/core/storage';
import { deviceEvents } from '@/platform/deviceEvents';
import { network } from '@/platform/network';
import { platform } from '@/platform/platform';
import { OfflineStateUtil } from './OfflineStateUtil';

const SETTLE_MS = 1500;

/** A suggestion to change the mode; its view lives on a higher floor. */
export interface ModeOverlay {
  /** Lets it show once more. */
  setShow(): void;
  /** Over a form that has just failed to be sent, its user goes on there. */
  show(isOverForm?: boolean): void;
  hide(): void;
}

let overlays: { toOffline: ModeOverlay; toOnline: ModeOverlay } | null = null;
let stopListening: (() => void) | null = null;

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
    storage.setToOfflineIsShow(true);
    storage.setToOnlineIsShow(true);
  }

  static registNetWorkListener(): void {
    NetWorkUtil.setShow();
    stopListening?.();
    // Lifts and stairwells cut the signal for a moment; only what lasts counts.
    stopListening = network.subscribe(() => setTimeout(() => NetWorkUtil.showOverlay(), SETTLE_MS));
  }

  /** For a form on a weak line, on which nothing gets through: without the offer it could be neither sent nor kept. */
  static suggestOffline(): void {
    if (platform.os === 'web' || !OfflineStateUtil.isOnLine()) return;
    overlays?.toOffline.setShow();
    overlays?.toOffline.show(true);
  }

  /** Suggests the other mode when the chosen one and the network no longer fit. */
  static async showOverlay(refresh = true): Promise<void> {
    if (platform.os === 'web') return;
    const { isConnected } = await network.fetch();
    if (!OfflineStateUtil.isOnLine()) {
      if (isConnected) overlays?.toOnline.show();
      return;
    }
    if (!isConnected) return overlays?.toOffline.show();
    overlays?.toOffline.hide();
    if (refresh) deviceEvents.emit('mainRefresh', {});
  }
}
