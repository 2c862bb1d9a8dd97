import { Component, type ReactNode } from 'react';
import { isTapEcho } from './tapEcho';

const swallowEcho = (event: MouseEvent) => {
  const isEcho = isTapEcho({ x: event.clientX, y: event.clientY, time: Date.now() });
  // The browser counts the taps that belong together; a keyboard or a screen reader makes none.
  if (event.detail < 2 || !isEcho) return;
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
