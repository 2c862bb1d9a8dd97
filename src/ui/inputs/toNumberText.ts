const digitsOf = (text: string) => text.replace(/[^0-9]/g, '');

/** Keyboards have other signs in its place; beside a real point they only part the thousands. */
const findPoint = (typed: string) => (typed.includes('.') ? typed.indexOf('.') : typed.search(/[,，。．]/));

/** Reduces what was typed to a number: an optional minus in front, digits, one decimal point. */
export const toNumberText = (typed = ''): string => {
  const sign = typed.startsWith('-') ? '-' : '';
  const point = findPoint(typed);
  if (point < 0) return sign + digitsOf(typed);
  const whole = digitsOf(typed.slice(0, point)).replace(/^0+/, '') || '0';
  return `${sign}${whole}.${digitsOf(typed.slice(point))}`;
};
