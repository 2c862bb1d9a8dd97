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

/** The second half of a double tap goes without a word, unless a quick thumb may have meant the question that came up. */
export const tellOfEcho = (): void => {
  if (overlay.isAsking()) Toast.whenUncovered(tell);
};
