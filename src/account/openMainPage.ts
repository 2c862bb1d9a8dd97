import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { loadAuthoritys } from '@/services/rights/loadAuthoritys';

/**
 * Where a signed-in user goes on: to the home page of the last choice, or to the choice of a tenant. The home
 * page opens also without fresh rights; it has those of the last time.
 */
export const openMainPage = async (navigation: Navigation): Promise<void> => {
  if (!storage.hasChoose()) {
    Toast.hide();
    return storage.gotoHomeMain(navigation);
  }
  if (await loadAuthoritys(storage.loadProject())) Toast.hide();
  else Toast.info('获取权限失败', 1);
  storage.gotoHomePage(navigation);
};
