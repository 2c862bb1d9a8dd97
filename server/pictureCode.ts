/*
 * Turns a string of digits into a grey PNG. Digits are enlarged from rows of dots into one byte a
 * pixel, strokes go over them, and `encodePng` packs the result. Places, slants and strokes are
 * drawn by lot on each call.
 */
import { randomInt } from 'node:crypto';
import { encodePng } from './png';

const WIDTH = 120;
const HEIGHT = 44;
const DOT = 4;
const PAPER = 255;

/** Five by seven dots a digit, a row a number. */
const DIGITS = [
  [14, 17, 19, 21, 25, 17, 14],
  [4, 12, 4, 4, 4, 4, 14],
  [14, 17, 1, 2, 4, 8, 31],
  [31, 2, 4, 2, 1, 17, 14],
  [2, 6, 10, 18, 31, 2, 2],
  [31, 16, 30, 1, 1, 17, 14],
  [6, 8, 16, 30, 17, 17, 14],
  [31, 1, 2, 4, 8, 8, 8],
  [14, 17, 17, 14, 17, 17, 14],
  [14, 17, 17, 15, 1, 2, 12],
];

/** A picture of digits, each a little out of line and all crossed by strokes. */
export const drawCode = (code: string): Buffer => {
  const pixels = new Uint8Array(WIDTH * HEIGHT).fill(PAPER);
  // Without the check on x, a dot past the right edge would land on the next row.
  const ink = (x: number, y: number, shade: number) => {
    if (x >= 0 && x < WIDTH && y >= 0 && y < HEIGHT) pixels[y * WIDTH + x] = shade;
  };
  for (const [place, digit] of [...code].entries()) {
    // Four digits fit: the last ends at 93 + 19 + 3 = 115 at most. A fifth would start at 118 or
    // later and be cut.
    const left = 6 + place * 28 + randomInt(4);
    const top = 4 + randomInt(9);
    const slant = randomInt(-1, 2);
    for (let y = 0; y < 7 * DOT; y += 1) {
      for (let x = 0; x < 5 * DOT; x += 1) {
        // 16 is the leftmost of five columns. The top row of a 1 is 4, so it has ink where 16 >> 2
        // = 4, in the third.
        const isDot = DIGITS[Number(digit)][Math.floor(y / DOT)] & (16 >> Math.floor(x / DOT));
        if (isDot) ink(left + x + Math.round((slant * y) / 8), top + y, 60);
      }
    }
  }
  for (let stroke = 0; stroke < 3; stroke += 1) {
    const start = randomInt(HEIGHT);
    const fall = randomInt(HEIGHT) - start;
    for (let x = 0; x < WIDTH; x += 1) ink(x, Math.round(start + (fall * x) / WIDTH), 150);
  }
  return encodePng(WIDTH, pixels);
};
