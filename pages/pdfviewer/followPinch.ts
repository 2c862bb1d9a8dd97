export interface Spot {
  x: number;
  y: number;
}

const between = (one: Touch, other: Touch): Spot => ({
  x: (one.clientX + other.clientX) / 2,
  y: (one.clientY + other.clientY) / 2,
});
const distance = (one: Touch, other: Touch) =>
  Math.max(Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY), 1);

/** Two fingers zoom and move what `grab` took hold of between them; one finger scrolls as ever. */
export const followPinch = (
  area: HTMLElement,
  grab: (spot: Spot) => (factor: number, spot: Spot) => void,
): void => {
  let follow: ((one: Touch, other: Touch) => void) | undefined;
  area.addEventListener('touchstart', ({ touches }) => {
    follow = undefined;
    if (touches.length !== 2) return;
    const start = distance(touches[0], touches[1]);
    const hold = grab(between(touches[0], touches[1]));
    follow = (one, other) => hold(distance(one, other) / start, between(one, other));
  });
  area.addEventListener(
    'touchmove',
    event => {
      const [one, other] = event.touches;
      if (!follow || !other) return;
      event.preventDefault();
      follow(one, other);
    },
    { passive: false },
  );
};
