import { Component, type ReactNode } from 'react';
import { isTapEcho } from './tapEcho';

interface Props {
  children: ReactNode;
  /** Told of each tap that is kept from the app. */
  onEcho(): void;
}

/** Stands around the whole app. */
export class TapGuard extends Component<Props> {
  componentDidMount() {
    window.addEventListener('click', this.swallowEcho, { capture: true });
  }

  componentWillUnmount() {
    window.removeEventListener('click', this.swallowEcho, { capture: true });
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
