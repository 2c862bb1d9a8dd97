/** Further than a tap slips. */
const SLIP = 16;

const isOnMark = ({ target }: Event) => !!(target as Element).closest('.marks');

const findBelow = ({ clientX, clientY }: MouseEvent) =>
  document.elementsFromPoint(clientX, clientY).find(element => !element.closest('.marks'));

/**
 * Marks take taps. A finger that lands on one and moves, or is joined by another, means what lies below, and so does a
 * wheel.
 */
export const passMovesOn = (view: HTMLElement): void => {
  const held = new Map<number, PointerEvent>();

  const pass = (down: PointerEvent) => {
    held.delete(down.pointerId);
    // Whoever takes it captures the finger, and hears the rest from the browser.
    findBelow(down)?.dispatchEvent(new PointerEvent('pointerdown', down));
  };

  const press = (event: PointerEvent) => {
    // A mouse can be let go outside the page, which nobody hears.
    held.delete(event.pointerId);
    if (isOnMark(event)) held.set(event.pointerId, event);
    if (!event.isPrimary) for (const down of held.values()) pass(down);
  };

  const move = (event: PointerEvent) => {
    const down = event.buttons && held.get(event.pointerId);
    if (down && Math.hypot(event.clientX - down.clientX, event.clientY - down.clientY) > SLIP) pass(down);
  };

  view.addEventListener('wheel', event => {
    if (isOnMark(event)) findBelow(event)?.dispatchEvent(new WheelEvent('wheel', event));
  });
  view.addEventListener('pointerdown', press, true);
  view.addEventListener('pointermove', move);
  for (const name of ['pointerup', 'pointercancel'] as const) {
    view.addEventListener(name, event => held.delete(event.pointerId));
  }
};
