const digitsOf = (text: string) => text.replace(/[^0-9]/g, '');

/** Reduces what was typed to a number: an optional minus in front, digits, one decimal point. */
export const toNumberText = (typed = ''): string => {
  const sign = typed.startsWith('-') ? '-' : '';
  const point = typed.indexOf('.');
  if (point < 0) return sign + digitsOf(typed);
  const whole = digitsOf(typed.slice(0, point)).replace(/^0+/, '') || '0';
  return `${sign}${whole}.${digitsOf(typed.slice(point))}`;
};
