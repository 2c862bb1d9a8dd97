/** Chinese keyboards also write digits and signs as wide as a character. `normalize` would turn "m²" into "m2". */
export const toHalfWidth = (text: string): string =>
  text.replace(/[！-～]/g, sign => String.fromCharCode(sign.charCodeAt(0) - 0xfee0));
