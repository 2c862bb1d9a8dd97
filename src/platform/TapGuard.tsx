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

interface Props {
  children: ReactNode;
  /** Told of each tap that is kept from the app. */
  onEcho(): void;
}

/** Stands around the whole app. */
export class TapGuard extends Component<Props> {
  componentDidMount() {
    window.addEventListener('click', this.swallowEcho, { capture: true });
    window.addEventListener('keydown', pressBySpace);
  }

  componentWillUnmount() {
    window.removeEventListener('click', this.swallowEcho, { capture: true });
    window.removeEventListener('keydown', pressBySpace);
  }

  private swallowEcho = (event: PointerEvent) => {
    // A keyboard or a screen reader makes clicks that count for none.
    const isSingle = event.detail < 2;
    // Older browsers don't tell; then it was a finger, as on most phones.
    const isAimed = (event.pointerType ?? 'touch') !== 'touch';
    if (!isTapEcho({ x: event.clientX, y: event.clientY, time: event.timeStamp, isSingle, isAimed })) return;
    event.stopPropagation();
    event.preventDefault();
    this.props.onEcho();
  };

  render() {
    return this.props.children;
  }
}
