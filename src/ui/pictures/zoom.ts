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

export const WHOLE: Zoom = { scale: 1, x: 0, y: 0 };
export const CLOSE_UP = 2.5;
const LARGEST = 5;

const clamp = (value: number, farthest: number) => Math.min(Math.max(value, -farthest), farthest);

/** Never smaller than the frame, and never moved out of it. */
export const keepInFrame = ({ scale, x, y }: Zoom, { width, height }: Size): Zoom => {
  const kept = Math.min(Math.max(scale, 1), LARGEST);
  return {
    scale: kept,
    x: clamp(x, (width * (kept - 1)) / 2),
    y: clamp(y, (height * (kept - 1)) / 2),
  };
};

/** Enlarges so that the point under the fingers stays under them; it is counted from the middle. */
export const zoomAround = (from: Zoom, scale: number, point: { x: number; y: number }): Zoom => {
  const factor = scale / from.scale;
  return { scale, x: point.x - (point.x - from.x) * factor, y: point.y - (point.y - from.y) * factor };
};

export const distanceOf = ([one, other]: Touch[]): number =>
  Math.hypot(one.pageX - other.pageX, one.pageY - other.pageY);

export const middleOf = ([one, other]: Touch[], { width, height }: Size) => ({
  x: (one.pageX + other.pageX - width) / 2,
  y: (one.pageY + other.pageY - height) / 2,
});
