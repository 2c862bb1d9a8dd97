import { isBlindTap } from '@/platform/tapEcho';
import { overlay } from './overlay';
import { Toast } from './Toast';

const tell = () => Toast.info('页面刚有变化，请确认后再点一次');

/**
 * For what nobody can take back: answers whether the last tap hit something that its user can't have seen yet. He is
 * told, since he may have meant it, and must not take his work for done.
 */
export const refuseBlindTap = (): boolean => {
  if (!isBlindTap()) return false;
  tell();
  return true;
};

/**
 * The second half of a double tap mostly goes without a word. But a quick thumb may have meant the question that has
 * just come up, or the next row, and would take the notice about the one before for its answer.
 */
export const tellOfEcho = (): void => {
  if (overlay.isAsking() || Toast.isTelling()) Toast.whenUncovered(tell);
};
