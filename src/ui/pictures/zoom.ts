/** How a picture lies in its frame: enlarged, and moved by so many points from the middle. */
export interface Zoom {
  scale: number;
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

interface Touch {
  pageX: number;
  pageY: number;
}

interface Point {
  x: number;
  y: number;
}

export const WHOLE: Zoom = { scale: 1, x: 0, y: 0 };
export const CLOSE_UP = 2.5;
const LARGEST = 5;

const clamp = (value: number, farthest: number) => Math.min(Math.max(value, -farthest), farthest);

/** Some of the picture always reaches the middle of the frame, which it may fill only in one direction. */
export const keepInFrame = ({ scale, x, y }: Zoom, frame: Size, picture: Size): Zoom => ({
  scale,
  x: clamp(x, Math.min(frame.width * (scale - 1), picture.width * scale) / 2),
  y: clamp(y, Math.min(frame.height * (scale - 1), picture.height * scale) / 2),
});

/** What lay under the fingers stays there, also when it has its largest size. Points are counted from the middle. */
export const zoomAround = (from: Zoom, factor: number, point: Point, next = point): Zoom => {
  const scale = Math.min(Math.max(from.scale * factor, 1), LARGEST);
  const growth = scale / from.scale;
  return { scale, x: next.x - (point.x - from.x) * growth, y: next.y - (point.y - from.y) * growth };
};

/** Never 0, so that it can be divided by. */
export const distanceOf = ([one, other = one]: Touch[]): number =>
  Math.max(Math.hypot(one.pageX - other.pageX, one.pageY - other.pageY), 1);

/** `corner` is where the frame begins on the page. */
export const middleOf = ([one, other = one]: Touch[], { width, height }: Size, corner: Touch): Point => ({
  x: (one.pageX + other.pageX - width) / 2 - corner.pageX,
  y: (one.pageY + other.pageY - height) / 2 - corner.pageY,
});
