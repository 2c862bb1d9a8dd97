export interface Spot {
  x: number;
  y: number;
}

const between = ([one, other = one]: Touch[]): Spot => ({
  x: (one.clientX + other.clientX) / 2,
  y: (one.clientY + other.clientY) / 2,
});
const distance = ([one, other = one]: Touch[]) =>
  Math.max(Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY), 1);

/** Two fingers zoom and move what `grab` took hold of between them; one finger scrolls as ever. */
export const followPinch = (
  area: HTMLElement,
  grab: (spot: Spot) => (factor: number, spot: Spot) => void,
): void => {
  let follow: ((fingers: Touch[]) => void) | undefined;
  const start = ({ touches }: TouchEvent) => {
    const fingers = [...touches];
    // A third finger only rests there. Browsers don't scroll for the one that stays after a pinch.
    const isHeld = fingers.length > 1 || (fingers.length === 1 && follow);
    follow = undefined;
    if (!isHeld) return;
    const first = distance(fingers);
    const hold = grab(between(fingers));
    follow = now => hold(distance(now) / first, between(now));
  };
  area.addEventListener('touchstart', start);
  area.addEventListener('touchend', start);
  area.addEventListener('touchcancel', start);
  // A turned phone has another place and scale for everything.
  window.addEventListener('resize', () => {
    follow = undefined;
  });
  area.addEventListener(
    'touchmove',
    event => {
      if (!follow) return;
      event.preventDefault();
      follow([...event.touches]);
    },
    { passive: false },
  );
};
