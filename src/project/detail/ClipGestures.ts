import type { Clip } from '@/platform/clipPicture';
import { distanceOf } from '@/ui/pictures/zoom';

interface Touch {
  pageX: number;
  pageY: number;
}

const DOUBLE_TAP_MS = 250;
const CLOSE_UP = 2;

const toHundredths = (value: number) => Math.round(value * 100) / 100;
const toStep = (way: number) => Math.trunc(toHundredths(way));

/** Moves and enlarges a picture behind a window that stands still. */
export class ClipGestures {
  clip: Clip = { zoom: 1, x: 0, y: 0 };
  private finger: Touch | null = null;
  private fingerTime = Number.NEGATIVE_INFINITY;
  /** Between two fingers when they came down; 0 without them. */
  private distance = 0;

  start(touches: Touch[], time: number): void {
    if (touches.length > 1) {
      this.distance = distanceOf(touches);
      // The one that stays after the pinch would make the picture jump.
      this.finger = null;
      return;
    }
    const pause = time - this.fingerTime;
    if (pause > 0 && pause <= DOUBLE_TAP_MS) this.clip = { ...this.clip, zoom: CLOSE_UP };
    [this.finger] = touches;
    this.fingerTime = time;
  }

  move(touches: Touch[]): void {
    const [touch] = touches;
    if (touches.length > 1 && this.distance > 0) this.pinch(distanceOf(touches) / this.distance);
    else if (this.finger) {
      const { zoom, x, y } = this.clip;
      const { pageX, pageY } = this.finger;
      this.clip = { zoom, x: x + toStep(touch.pageX - pageX), y: y + toStep(touch.pageY - pageY) };
      this.finger = touch;
    }
  }

  end(): void {
    this.distance = 0;
  }

  private pinch(factor: number) {
    const zoom = toHundredths(factor);
    if (zoom > 1.5 && zoom < 4) this.clip = { ...this.clip, zoom };
  }
}
