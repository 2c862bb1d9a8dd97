import { make } from './dom';

interface Size {
  width: number;
  height: number;
}

const LARGEST = 60;

/** A flat picture that fingers move and pinch. */
export class Sheet {
  readonly area = make('div', 'sheet');
  private scale = 1;
  private left = 0;
  private top = 0;
  private smallest = 1;
  private fingers = new Map<number, { x: number; y: number }>();

  constructor(
    parent: HTMLElement,
    private picture: SVGSVGElement,
    /** In units of the picture. */
    readonly size: Size,
    private onMoved: () => void,
  ) {
    this.area.append(picture);
    parent.append(this.area);
    this.area.addEventListener('pointerdown', this.press);
    this.area.addEventListener('pointermove', this.move);
    for (const name of ['pointerup', 'pointercancel'] as const) {
      this.area.addEventListener(name, event => this.fingers.delete(event.pointerId));
    }
    this.area.addEventListener('wheel', this.turnWheel, { passive: false });
    new ResizeObserver(() => this.fit()).observe(this.area);
  }

  fit(): void {
    const { clientWidth, clientHeight } = this.area;
    if (clientWidth === 0) return;
    this.scale = Math.min(clientWidth / this.size.width, clientHeight / this.size.height);
    this.smallest = this.scale / 2;
    this.left = (clientWidth - this.size.width * this.scale) / 2;
    this.top = (clientHeight - this.size.height * this.scale) / 2;
    this.draw();
  }

  private draw(): void {
    const { clientWidth, clientHeight } = this.area;
    const seen = [-this.left, -this.top, clientWidth, clientHeight].map(length => length / this.scale);
    this.picture.setAttribute('viewBox', seen.join(' '));
    this.onMoved();
  }

  /** Nearer with a factor above one, around a point of the screen. */
  zoom(factor: number, x = this.area.clientWidth / 2, y = this.area.clientHeight / 2): void {
    const scale = Math.min(Math.max(this.scale * factor, this.smallest), this.smallest * LARGEST);
    const share = scale / this.scale;
    this.left = x - (x - this.left) * share;
    this.top = y - (y - this.top) * share;
    this.scale = scale;
    this.draw();
  }

  private press = (event: PointerEvent): void => {
    this.area.setPointerCapture(event.pointerId);
    this.fingers.set(event.pointerId, { x: event.clientX, y: event.clientY });
  };

  /** Around the other finger, if there is one, which keeps both on their points of the picture. */
  private move = (event: PointerEvent): void => {
    const before = this.fingers.get(event.pointerId);
    if (!before) return;
    const now = { x: event.clientX, y: event.clientY };
    const other = [...this.fingers].find(([id]) => id !== event.pointerId)?.[1];
    this.fingers.set(event.pointerId, now);
    if (other) {
      const distance = (finger: typeof now) =>
        Math.max(Math.hypot(finger.x - other.x, finger.y - other.y), 1);
      this.zoom(distance(now) / distance(before), other.x, other.y);
      return;
    }
    this.left += now.x - before.x;
    this.top += now.y - before.y;
    this.draw();
  };

  private turnWheel = (event: WheelEvent): void => {
    event.preventDefault();
    this.zoom(2 ** (-event.deltaY / 300), event.clientX, event.clientY);
  };

  toScreen(x: number, y: number): { x: number; y: number } {
    return { x: x * this.scale + this.left, y: y * this.scale + this.top };
  }

  toSheet(x: number, y: number): { x: number; y: number } {
    return { x: (x - this.left) / this.scale, y: (y - this.top) / this.scale };
  }
}
