/** Further than a tap slips. */
const SLIP = 16;

/** Marks take taps. A finger that lands on one and moves, or is joined by another, means what lies below. */
export const passMovesOn = (view: HTMLElement): void => {
  const held = new Map<number, PointerEvent>();

  const pass = (down: PointerEvent) => {
    held.delete(down.pointerId);
    const below = document
      .elementsFromPoint(down.clientX, down.clientY)
      .find(element => !element.closest('.marks'));
    // Whoever takes it captures the finger, and hears the rest from the browser.
    below?.dispatchEvent(new PointerEvent('pointerdown', down));
  };

  const press = (event: PointerEvent) => {
    // A mouse can be let go outside the page, which nobody hears.
    held.delete(event.pointerId);
    if ((event.target as Element).closest('.marks')) held.set(event.pointerId, event);
    if (!event.isPrimary) for (const down of held.values()) pass(down);
  };

  const move = (event: PointerEvent) => {
    const down = event.buttons && held.get(event.pointerId);
    if (down && Math.hypot(event.clientX - down.clientX, event.clientY - down.clientY) > SLIP) pass(down);
  };

  view.addEventListener('pointerdown', press, true);
  view.addEventListener('pointermove', move);
  for (const name of ['pointerup', 'pointercancel'] as const) {
    view.addEventListener(name, event => held.delete(event.pointerId));
  }
};
