import { Component, type ReactNode } from 'react';
import { isTapEcho } from './tapEcho';

const swallowEcho = (event: MouseEvent) => {
  // A click without a pointer comes from the keyboard or a screen reader.
  if (event.detail === 0 || !isTapEcho({ x: event.clientX, y: event.clientY, time: Date.now() })) return;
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
