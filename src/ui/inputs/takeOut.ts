import { toHalfWidth } from './toHalfWidth';

/** Of a phone or identity number: chats part it by blanks and dashes, and copy signs along that nobody sees. */
const joinParts = (typed: string): string =>
  toHalfWidth(typed).replace(/[\s\-‐-―−\u00AD\u200B-\u200F\u202A-\u202E\u2060-\u206F]/g, '');

/** The same of a whole message: the one such number that it holds. */
export const takeOut =
  (number: RegExp) =>
  (typed: string): string => {
    const found = [...toHalfWidth(typed).matchAll(number)];
    return joinParts(found.length === 1 ? found[0][1] : typed);
  };
