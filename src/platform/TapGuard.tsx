import { Component, type ReactNode } from 'react';
import { isTapEcho } from './tapEcho';

const swallowEcho = (event: PointerEvent) => {
  // A keyboard or a screen reader makes clicks that count for none.
  const isSingle = event.detail < 2;
  // Older browsers don't tell; then it was a finger, as on most phones.
  const isAimed = (event.pointerType ?? 'touch') !== 'touch';
  if (!isTapEcho({ x: event.clientX, y: event.clientY, time: event.timeStamp, isSingle, isAimed })) return;
  event.stopPropagation();
  event.preventDefault();
};

/** Stands around the whole app. */
export class TapGuard extends Component<{ children: ReactNode }> {
  componentDidMount() {
    window.addEventListener('click', swallowEcho, { capture: true });
  }

  componentWillUnmount() {
    window.removeEventListener('click', swallowEcho, { capture: true });
  }

  render() {
    return this.props.children;
  }
}
