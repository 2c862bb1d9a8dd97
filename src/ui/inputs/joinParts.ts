import { toHalfWidth } from './toHalfWidth';

/** Of a phone or identity number: chats part it by blanks and dashes, and copy signs along that nobody sees. */
export const joinParts = (typed: string): string =>
  toHalfWidth(typed).replace(/[\s\-‐-―−\u00AD\u200B-\u200F\u202A-\u202E\u2060-\u206F]/g, '');
