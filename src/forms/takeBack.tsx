import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { hardwareBack } from '@/platform/hardwareBack';
import { BarItems } from '@/ui/bars/BarItems';

/**
 * Leads every way back through the page, which may have something to ask or to keep. Its swipe back must be
 * switched off, since nothing can stop that. Answers the end of it, for when the page goes.
 */
export const takeBack = (navigation: Navigation, routeName: string, goBack: () => void): (() => void) => {
  navigation.setOptions({ headerLeft: () => <BarItems navigation={navigation} needBack={goBack} /> });
  return hardwareBack.onBack(() => {
    if (storage.currentRouteName !== routeName) return false;
    goBack();
    return true;
  });
};
