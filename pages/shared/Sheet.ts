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
  /** Half of the scale at which the whole picture is seen. */
  private smallest = 0.5;
  /** What the picture has on the screen. */
  private room = { width: 0, height: 0 };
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
    new ResizeObserver(this.followSize).observe(this.area);
  }

  /** The whole picture. */
  fit(): void {
    const { width, height } = this.room;
    this.scale = this.smallest * 2;
    this.left = (width - this.size.width * this.scale) / 2;
    this.top = (height - this.size.height * this.scale) / 2;
    this.draw();
  }

  /** After the phone was turned. What the user has enlarged stays in the middle. */
  private followSize = (): void => {
    const { clientWidth: width, clientHeight: height } = this.area;
    const { room } = this;
    // Behind another page it has no size.
    if (width === 0 || (width === room.width && height === room.height)) return;
    const isWhole = this.scale === this.smallest * 2;
    this.room = { width, height };
    this.smallest = Math.min(width / this.size.width, height / this.size.height) / 2;
    if (isWhole) return this.fit();
    this.left += (width - room.width) / 2;
    this.top += (height - room.height) / 2;
    this.draw();
  };

  private draw(): void {
    const { width, height } = this.room;
    const seen = [-this.left, -this.top, width, height].map(length => length / this.scale);
    this.picture.setAttribute('viewBox', seen.join(' '));
    this.onMoved();
  }

  /** Nearer with a factor above one, around a point of the screen. */
  zoom(factor: number, x = this.room.width / 2, y = this.room.height / 2): void {
    const scale = Math.min(Math.max(this.scale * factor, this.smallest), this.smallest * LARGEST);
    const share = scale / this.scale;
    this.left = x - (x - this.left) * share;
    this.top = y - (y - this.top) * share;
    this.scale = scale;
    this.draw();
  }

  private press = (event: PointerEvent): void => {
    // A third one only rests there.
    if (this.fingers.size > 1) return;
    this.area.setPointerCapture(event.pointerId);
    this.fingers.set(event.pointerId, { x: event.clientX, y: event.clientY });
  };

  /** One finger moves the picture. Of two it is their middle, and their distance enlarges it. */
  private move = (event: PointerEvent): void => {
    const before = this.fingers.get(event.pointerId);
    if (!before) return;
    const now = { x: event.clientX, y: event.clientY };
    const other = [...this.fingers].find(([id]) => id !== event.pointerId)?.[1];
    this.fingers.set(event.pointerId, now);
    if (other) {
      const distance = (finger: typeof now) =>
        Math.max(Math.hypot(finger.x - other.x, finger.y - other.y), 1);
      this.zoom(distance(now) / distance(before), (before.x + other.x) / 2, (before.y + other.y) / 2);
    }
    const share = other ? 0.5 : 1;
    this.left += (now.x - before.x) * share;
    this.top += (now.y - before.y) * share;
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
