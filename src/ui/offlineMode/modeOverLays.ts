import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { hasBasicData } from '@/services/basicData/basicDataFlag';
import { UserProjectStore } from '@/services/UserProjectStore';
import { ModeOverLay } from './ModeOverLay';

const findMissingData = async (): Promise<string | null> =>
  storage.isLogin() && storage.hasChoose() && !(await hasBasicData())
    ? '本机尚未缓存基础数据：离线时无法新建单据，也无法选择质检项目、责任人等。'
    : null;

/** Without the server there are only the projects that were opened on this phone, and nothing in a portal. */
const hasWorkHere = (): boolean =>
  !storage.isEnterprisePortal() && (storage.hasChoose() || !!storage.getProjectRecentList()?.length);

/** Others would be asked for a password that nobody can check. */
const isKnownHere = (): boolean => new UserProjectStore().isKnown(storage.getCurrentUsername() ?? '');

/** Offered in online mode when the network is gone. */
export const ToOfflineOverLay: ModeOverLay = new ModeOverLay({
  image: 'icon_toOffline_hint_',
  title: '当前没有网络信号，建议您进入离线模式！',
  text: '离线模式下您可以进行基本业务操作。需要您预先在离线管理里缓存模型、图纸、订单等相关信息，网络恢复后，数据将同步更新。',
  button: '离线模式',
  findWarning: findMissingData,
  isShow: storage.getToOfflineIsShow,
  setFlag: storage.setToOfflineIsShow,
  canShow: () => (storage.isLogin() ? hasWorkHere() : isKnownHere()),
  change: () => {
    OfflineStateUtil.toOffLine();
    return true;
  },
  other: () => ToOnlineOverLay,
});

/** Offered in offline mode when the network is back. */
export const ToOnlineOverLay: ModeOverLay = new ModeOverLay({
  image: 'icon_toOnline_hint',
  title: '网络信号已恢复，建议您恢复至网络模式！',
  text: '请先保存好您离线模式下编辑的数据，再恢复至网络模式。',
  button: '恢复网络模式',
  isShow: storage.getToOnlineIsShow,
  setFlag: storage.setToOnlineIsShow,
  canShow: () => storage.currentRouteName !== '' && storage.currentRouteName !== 'LoginPage',
  change: OfflineStateUtil.toOnLine,
  other: () => ToOfflineOverLay,
});
