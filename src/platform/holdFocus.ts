import type { View } from 'react-native';

/** Keeps the keyboard inside a view until the answer is called, which gives it back to the page. */
export type HoldFocus = (view: View, onEscape: () => void) => () => void;

const STOPS = 'a[href], button, input, textarea, select, iframe, [tabindex="0"]';

const stopsIn = (frame: HTMLElement) =>
  [...frame.querySelectorAll<HTMLElement>(STOPS)].filter(
    stop => stop.tabIndex >= 0 && !stop.hasAttribute('disabled') && stop.getClientRects().length > 0,
  );

/** The newest last: only that one answers the keys. */
const frames: HTMLElement[] = [];

/** From the last stop to the first, and back; between them the browser finds the way. */
const keepInside = (frame: HTMLElement, event: KeyboardEvent) => {
  const stops = stopsIn(frame);
  const [from, to] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]];
  const current = document.activeElement;
  const isOnTheWay = current !== from && current !== frame && frame.contains(current);
  if (isOnTheWay) return;
  event.preventDefault();
  to?.focus();
};

export const holdFocus: HoldFocus = (view, onEscape) => {
  const frame = view as unknown as HTMLElement;
  const opener = document.activeElement;
  const onKey = (event: KeyboardEvent) => {
    // Escape also ends the choice of a Chinese word.
    if (event.isComposing || frames.at(-1) !== frame) return;
    if (event.key === 'Tab') keepInside(frame, event);
    if (event.key !== 'Escape') return;
    event.stopImmediatePropagation();
    onEscape();
  };
  frames.push(frame);
  // It gets the focus itself at first, and needs no ring around the whole screen.
  frame.style.outline = 'none';
  document.addEventListener('keydown', onKey);
  if (!frame.contains(opener)) frame.focus({ preventScroll: true });
  return () => {
    frames.splice(frames.indexOf(frame), 1);
    document.removeEventListener('keydown', onKey);
    const isFree = document.activeElement === document.body || frame.contains(document.activeElement);
    // On its way out it slides over buttons that may be tapped by now.
    frame.inert = true;
    if (isFree && opener instanceof HTMLElement) opener.focus({ preventScroll: true });
  };
};
