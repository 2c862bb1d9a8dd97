import { Component, type ReactNode } from 'react';
import { isTapEcho } from './tapEcho';

const PRESSED = ['checkbox', 'radio', 'switch', 'tab', 'option'];

/** The toolkit lets the space bar press buttons alone; everywhere else it would scroll the page. */
const pressBySpace = (event: KeyboardEvent) => {
  const { target, key, repeat } = event;
  if (key !== ' ' || !(target instanceof HTMLElement) || !PRESSED.includes(target.getAttribute('role') ?? ''))
    return;
  event.preventDefault();
  if (!repeat) target.click();
};

/** A finger that moves farther means no press. */
const PRESS_DISTANCE = 10;

/** Neither gone, nor on its way out, nor hidden by the next page. */
const isThere = (view: EventTarget) =>
  view instanceof Element && view.getClientRects().length > 0 && !view.closest('[inert]');

interface Props {
  children: ReactNode;
  /** Told of each tap that is kept from the app. */
  onEcho(): void;
}

/** Stands around the whole app. */
export class TapGuard extends Component<Props> {
  private press: PointerEvent | null = null;
  /** What the finger came down on, and all that stands around it. */
  private touched: EventTarget[] = [];
  private isReturning = false;

  componentDidMount() {
    window.addEventListener('pointerdown', this.notePress, { capture: true });
    window.addEventListener('click', this.swallowEcho, { capture: true });
    window.addEventListener('keydown', pressBySpace);
  }

  componentWillUnmount() {
    window.removeEventListener('pointerdown', this.notePress, { capture: true });
    window.removeEventListener('click', this.swallowEcho, { capture: true });
    window.removeEventListener('keydown', pressBySpace);
  }

  private notePress = (event: PointerEvent) => {
    this.press = event;
    this.touched = event.composedPath();
  };

  private swallowEcho = (event: PointerEvent) => {
    if (this.isReturning) return;
    // A keyboard or a screen reader makes clicks that count for none.
    const isSingle = event.detail < 2;
    // Older browsers don't tell; then it was a finger, as on most phones.
    const isAimed = (event.pointerType ?? 'touch') !== 'touch';
    if (!isTapEcho({ x: event.clientX, y: event.clientY, time: event.timeStamp, isSingle, isAimed }))
      return this.returnClick(event);
    event.stopPropagation();
    event.preventDefault();
    this.props.onEcho();
  };

  /**
   * A touch belongs to what it began on, as on phones. Browsers give the click to whatever is under the finger when it
   * is lifted, and what slides in has moved on by then. What has gone meanwhile leaves the touch to what it stood in: a
   * notice or a sheet to nothing, a new text to its button.
   */
  private returnClick(event: PointerEvent) {
    const { press } = this;
    this.press = null;
    if (!press || press.target === event.target) return;
    // Nothing has moved: some browsers give a touch just beside a button to that.
    if (document.elementFromPoint(press.clientX, press.clientY) === press.target) return;
    if (Math.hypot(event.clientX - press.clientX, event.clientY - press.clientY) > PRESS_DISTANCE) return;
    event.stopPropagation();
    this.isReturning = true;
    this.touched.find(isThere)?.dispatchEvent(new PointerEvent('click', event));
    this.isReturning = false;
  }

  render() {
    return this.props.children;
  }
}
