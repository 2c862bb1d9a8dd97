import { takeOut } from './takeOut';
import { toNumberText, toWholeNumber } from './toNumberText';

/** A mobile number without its 86. Other countries' begin with their plus, and an extension belongs to its number. */
const PHONE = /(?:^|[^\d+])(?:\+?86\D?)?(1[3-9]\d\D?\d{4}\D?\d{4})(?!\d|\s*[转*#])/g;
/** Place, day of birth, and what tells apart who shares them. */
const ID_CARD = /(?:^|\D)(\d{6}\D?(?:19|20)\d\d\D?\d{4}\D?\d{3}[\dX])(?!\d)/gi;

/** What a field can take in place of words, with the keyboard for it and the form into which it is brought. */
export const TEXT_KINDS = {
  count: { keyboardType: 'numeric', format: toWholeNumber },
  measure: { keyboardType: 'decimal-pad', format: toNumberText },
  phone: { keyboardType: 'phone-pad', format: takeOut(PHONE) },
  idCard: { format: takeOut(ID_CARD) },
} as const;

export type TextKind = keyof typeof TEXT_KINDS;
