/*
 * Draws floor plans and building sites from filled rectangles and returns them as PNG. Each
 * drawing chains calls of fill on one Picture and then encodes it; a later rectangle covers an
 * earlier one, so the order runs from background to detail.
 */
import { encodePng } from '../png';

const WIDTH = 480;
const HEIGHT = 320;

type Colour = [red: number, green: number, blue: number];

const WHITE: Colour = [255, 255, 255];
const WALL: Colour = [34, 43, 54];
const GRID: Colour = [214, 222, 232];
const DOOR: Colour = [31, 111, 235];

class Picture {
  private pixels = new Uint8Array(WIDTH * HEIGHT * 3);

  fill(x: number, y: number, width: number, height: number, colour: Colour): this {
    // Cut off at the right edge, as the rows are at the bottom: 20 wide from x = 470 paints 10
    // pixels. Nothing is cut at the left or top, so x and y must not be negative.
    const line = new Uint8Array(Math.min(width, WIDTH - x) * 3).map((_, index) => colour[index % 3]);
    for (let row = y; row < Math.min(y + height, HEIGHT); row += 1) {
      this.pixels.set(line, (row * WIDTH + x) * 3);
    }
    return this;
  }

  encode(): Buffer {
    return encodePng(WIDTH, this.pixels, 3);
  }
}

/** A floor plan: rooms between walls on a grid; the number of rooms tells one plan from another. */
export const drawPlan = (rooms: number): Buffer => {
  const plan = new Picture().fill(0, 0, WIDTH, HEIGHT, WHITE);
  for (let x = 0; x < WIDTH; x += 40) plan.fill(x, 0, 1, HEIGHT, GRID);
  for (let y = 0; y < HEIGHT; y += 40) plan.fill(0, y, WIDTH, 1, GRID);
  // The white area is six pixels smaller on each side, which leaves the outer walls and hides the
  // grid inside.
  plan.fill(40, 40, 400, 240, WALL).fill(46, 46, 388, 228, WHITE).fill(46, 150, 388, 5, WALL);
  // Four rooms are 97 wide and start at 46, 143, 240 and 337. The first needs no wall on its left,
  // since the outer one is there.
  const width = Math.floor(388 / rooms);
  for (let room = 0; room < rooms; room += 1) {
    const left = 46 + room * width;
    if (room > 0) plan.fill(left, 46, 5, 228, WALL);
    // Drawn over the middle wall, at the same height and thickness, so it has to come after it.
    plan.fill(left + 14, 150, 24, 5, DOOR);
  }
  return plan.encode();
};

/** A building site: so many floors stand, a crane beside them. */
export const drawSite = (floors: number): Buffer => {
  const site = new Picture()
    .fill(0, 0, WIDTH, HEIGHT, [186, 214, 240])
    .fill(0, 260, WIDTH, 60, [176, 148, 112])
    .fill(370, 40, 8, 220, [242, 166, 28])
    .fill(190, 48, 250, 6, [242, 166, 28]);
  for (let floor = 0; floor < floors; floor += 1) {
    // Floor 0 spans 232 to 260, where the ground begins, and each further one sits 28 higher. The
    // ninth has its top at 8; a tenth would start at -20, outside the picture.
    const top = 232 - floor * 28;
    site.fill(80, top, 220, 28, [142, 150, 160]).fill(80, top, 220, 4, [98, 106, 118]);
    for (let window = 0; window < 6; window += 1) {
      site.fill(94 + window * 34, top + 9, 20, 14, [60, 84, 112]);
    }
  }
  return site.encode();
};
