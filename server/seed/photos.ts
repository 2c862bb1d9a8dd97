/*
 * Paints small pictures of building defects pixel by pixel and stores them as PNG attachments.
 * seedPhoto asks photo for the bytes; the first request for a name runs its painter through draw,
 * and later ones reuse the buffer kept in painted.
 */
import { type AttachmentRef, keepAttachment } from '../attachments';
import { encodePng } from '../png';
import type { Records, Scope } from '../records';

const WIDTH = 480;
const HEIGHT = 360;

type Color = [red: number, green: number, blue: number];
type Painter = (x: number, y: number) => Color;

/**
 * Results may be fractions or exceed 255; the clamped array in draw rounds and limits them.
 */
const shade = ([red, green, blue]: Color, by: number): Color => [red * by, green * by, blue * by];

/** The same grain at every start, so that the pictures keep their digests. */
const grain = (x: number, y: number) => 0.94 + (((x * 7919 + y * 104729) ^ (x * y)) % 97) / 800;

/**
 * Brightness falls from 1.08 at the top left to about 0.82 at the bottom right, before the grain.
 */
const light = (x: number, y: number) => grain(x, y) * (1.08 - (x + y) / 3200);

const crackAt = (y: number) => 230 + 34 * Math.sin(y / 41) + 13 * Math.sin(y / 9) + 5 * Math.sin(y / 3.1);

const painters = {
  裂缝: (x, y) => {
    // On row 0 the crack is centred at 230, so x = 231 is its dark core, 235 its softer rim and
    // 240 plain wall.
    const distance = Math.abs(x - crackAt(y));
    return shade([178, 176, 170], distance < 2.5 ? 0.28 : distance < 6 ? 0.8 : light(x, y));
  },
  钢筋: (x, y) => {
    const isBar = x % 60 < 11 || y % 72 < 11;
    return shade(isBar ? [139, 84, 52] : [150, 152, 150], light(x, y) * (isBar ? 1.05 : 0.9));
  },
  砌体: (x, y) => {
    const row = Math.floor(y / 40);
    // Odd rows shift by 45, half a brick: upright joints start at x = 0 in row 0 and at x = 45 in
    // row 1.
    const isJoint = y % 40 < 5 || (x + (row % 2) * 45) % 90 < 5;
    return shade(isJoint ? [202, 196, 184] : [170, 92, 66], light(x, y));
  },
  临边防护: (x, y) => {
    const isRail = (y > 110 && y < 150) || (y > 230 && y < 270);
    const stripe: Color = (x + y) % 80 < 40 ? [238, 184, 30] : [40, 40, 42];
    return shade(isRail ? stripe : y > 310 ? [146, 142, 134] : [170, 196, 214], light(x, y));
  },
} satisfies Record<string, Painter>;

/**
 * Follows the keys of painters, so a new painter is at once a valid name.
 */
export type PhotoName = keyof typeof painters;

const draw = (paint: Painter): Buffer => {
  const pixels = new Uint8ClampedArray(WIDTH * HEIGHT * 3);
  for (let at = 0; at < WIDTH * HEIGHT; at += 1)
    pixels.set(paint(at % WIDTH, Math.floor(at / WIDTH)), at * 3);
  // The second array is a view of the same memory, not a copy.
  return encodePng(WIDTH, new Uint8Array(pixels.buffer), 3);
};

const painted = new Map<PhotoName, Buffer>();

const photo = (name: PhotoName): Buffer => {
  const bytes = painted.get(name) ?? draw(painters[name]);
  painted.set(name, bytes);
  return bytes;
};

/** A photo of the site for a record of the first data. */
export const seedPhoto = (records: Records, scope: Scope, name: PhotoName): AttachmentRef =>
  keepAttachment(records, { tenantId: scope.tenantId }, { name: `${name}.png`, bytes: photo(name) });
