import { toHalfWidth } from './toHalfWidth';

/** Of a phone or identity number: chats part it by blanks and dashes, and copy signs along that nobody sees. */
const joinParts = (typed: string): string =>
  toHalfWidth(typed).replace(/[\s\-‐-―−\u00AD\u200B-\u200F\u202A-\u202E\u2060-\u206F]/g, '');

/** The same of a whole message, which is longer than any such number: the one that it holds. */
export const takeOut =
  (longest: number, number: RegExp) =>
  (typed: string): string => {
    const text = joinParts(typed);
    const found = text.length > longest ? [...toHalfWidth(typed).matchAll(number)] : [];
    return found.length === 1 ? joinParts(found[0][1]) : text;
  };
