import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import { network } from '@/platform/network';
import { SYNC_WAITING, SyncRecordTable } from './SyncRecordTable';

const REFRESH_DELAY_MS = 2000;

export const MODE_EVENT = 'modeChanged';

const tellOfMode = () => {
  deviceEvents.emit(MODE_EVENT);
  setTimeout(() => deviceEvents.emit('mainRefresh', {}), REFRESH_DELAY_MS);
};

const tellOfReplay = async () => {
  if (!(await network.fetch()).isConnected) return;
  const waiting = await new SyncRecordTable().getRecordsByState(SYNC_WAITING);
  if (waiting.length > 0)
    Toast.whenUncovered(() =>
      Toast.info('后台已开始同步您离线模式下编辑的单据，\n您可在离线管理中查看同步结果', 3),
    );
};

let isAlertArmed = true;
let showAlert: (title: string, message: string, button: string) => void = () => undefined;

/** The mode is the user's choice and belongs to the user name; no network change touches it. */
export class OfflineStateUtil {
  static isOnLine(): boolean {
    return storage.getOfflineState() ?? true;
  }

  /** Whoever has closed the offer to change back gets it again. */
  static setMode(isOnLine: boolean): void {
    storage.setOfflineState(isOnLine);
    if (isOnLine) storage.setToOfflineIsShow(true);
    else storage.setToOnlineIsShow(true);
  }

  /** Answers whether the switch went through; a refused one ends on the login page. */
  static toOnLine(): boolean {
    const token = storage.getLoginToken();
    OfflineStateUtil.setMode(true);
    if (!token || token === 'cookie_token') {
      Toast.info('token失效，请重新登录');
      storage.gotoLogin();
      return false;
    }
    tellOfReplay().catch(() => undefined);
    tellOfMode();
    return true;
  }

  static toOffLine(): void {
    OfflineStateUtil.setMode(false);
    tellOfMode();
  }

  static setUserName(userName: string): void {
    storage.saveCurrentUsername(userName);
  }

  /** The dialog lives on a higher floor, which hands it down at start-up. */
  static useAlert(alert: typeof showAlert): void {
    showAlert = alert;
  }

  /** Once in a run, and only offline. */
  static showOfflineAlert(): void {
    if (OfflineStateUtil.isOnLine() || !isAlertArmed) return;
    isAlertArmed = false;
    showAlert(
      '提示信息',
      '当前为离线状态，网络恢复后，系统将自动为您同步当前单据，您无需再次操作。',
      '知道了',
    );
  }
}
