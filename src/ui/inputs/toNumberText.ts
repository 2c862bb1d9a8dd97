import { toHalfWidth } from './toHalfWidth';

const digitsOf = (text: string) => text.replace(/[^0-9]/g, '');

/** Keyboards have other signs in its place; beside a real point they only part the thousands. */
const findPoint = (typed: string) => (typed.includes('.') ? typed.indexOf('.') : typed.search(/[,。]/));

/** Reduces what was typed to a number: an optional minus in front, digits, one decimal point. */
export const toNumberText = (typed = ''): string => {
  // Of a pasted "25 m3" the last digit belongs to the unit.
  const text = toHalfWidth(typed)
    .trim()
    .replace(/m[23]$/i, '');
  const sign = /^[-−]/.test(text) ? '-' : '';
  const point = findPoint(text);
  if (point < 0) return sign + digitsOf(text);
  const whole = digitsOf(text.slice(0, point)).replace(/^0+/, '') || '0';
  return `${sign}${whole}.${digitsOf(text.slice(point))}`;
};

/**
 * Of goods there are thousands, and a pasted "1,200" is no thousandth. What is measured can be 1,234 m long. Of what is
 * typed, a comma becomes a point at once in both.
 */
export const toQuantityText = (typed: string): string =>
  toNumberText(
    toHalfWidth(typed).replace(/\b[1-9]\d{0,2}(,\d{3})+(?!\d)/g, number => number.replaceAll(',', '')),
  );

/** A count of what can't be halved, such as days. Its point stays: without it the 5 of 3.5 would make it 35. */
export const toWholeNumber = (typed: string): string => toQuantityText(typed).replace(/^-?(\d*\.?).*/, '$1');
