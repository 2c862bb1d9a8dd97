interface Spot {
  x: number;
  y: number;
}

const between = (one: Touch, other: Touch): Spot => ({
  x: (one.clientX + other.clientX) / 2,
  y: (one.clientY + other.clientY) / 2,
});
const distance = (one: Touch, other: Touch) =>
  Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY);

/** Two fingers zoom around the point between them; one finger scrolls as ever. */
export const followPinch = (area: HTMLElement, onZoom: (factor: number, origin: Spot) => void): void => {
  let last = 0;
  area.addEventListener('touchstart', ({ touches }) => {
    last = touches.length === 2 ? distance(touches[0], touches[1]) : 0;
  });
  area.addEventListener(
    'touchmove',
    event => {
      const [one, other] = event.touches;
      if (!last || !other) return;
      event.preventDefault();
      const now = distance(one, other);
      onZoom(now / last, between(one, other));
      last = now;
    },
    { passive: false },
  );
};
