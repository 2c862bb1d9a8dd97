import { Toast } from '@/framework/Toast';

const EXIT_WINDOW_MS = 2000;
let lastPress = Number.NEGATIVE_INFINITY;

/** The last page is left by a second press shortly after the first; answers whether this was it. */
export const isSecondPress = (): boolean => {
  const now = performance.now();
  if (now - lastPress <= EXIT_WINDOW_MS) return true;
  lastPress = now;
  Toast.info('再按一次退出', 1);
  return false;
};
