/*
 * Turns touches on a strip of pictures into animated values and calls to the handlers. A gesture
 * goes from `begin` through `move` to `end`: pinching, and dragging an enlarged picture, set the
 * zoom through `show`, swiping moves `slide`, and `settle` brings the strip to rest. Moves are
 * computed from `zoomAtStart`, not from the last move, because `dx` and `dy` count from the start
 * of the gesture. The tap timer outlives its gesture, which is why `stop` exists.
 */
import {
  Animated,
  type GestureResponderEvent,
  PanResponder,
  type PanResponderGestureState,
} from 'react-native';
import { CLOSE_UP, distanceOf, keepInFrame, middleOf, type Size, WHOLE, type Zoom, zoomAround } from './zoom';

interface Handlers {
  getSize(): Size;
  /** Whether there is a picture in this direction. */
  hasNeighbour(step: 1 | -1): boolean;
  onStep(step: 1 | -1): void;
  onTap(): void;
  onLongPress(): void;
}

const TAP_DISTANCE = 8;
const DOUBLE_TAP_MS = 250;
const LONG_PRESS_MS = 500;
const SLIDE_MS = 200;

/** Swiping, pinching and tapping on a strip of pictures; the views follow `slide` and the zoom values. */
export class PictureGestures {
  readonly slide = new Animated.Value(0);
  readonly scale = new Animated.Value(1);
  readonly x = new Animated.Value(0);
  readonly y = new Animated.Value(0);
  private zoom = WHOLE;
  private zoomAtStart = WHOLE;
  private distanceAtStart = 0;
  private hasPinched = false;
  private longPress: ReturnType<typeof setTimeout> | undefined;
  private tap: ReturnType<typeof setTimeout> | undefined;

  constructor(private handlers: Handlers) {}

  readonly panHandlers = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    onPanResponderGrant: () => this.begin(),
    onPanResponderMove: (event, gesture) => this.move(event, gesture),
    onPanResponderRelease: (event, gesture) => this.end(event, gesture),
    onPanResponderTerminate: () => this.settle(0),
  }).panHandlers;

  /** Timers of a viewer that has been closed must not act on the page behind it. */
  stop(): void {
    clearTimeout(this.longPress);
    clearTimeout(this.tap);
  }

  reset(): void {
    this.slide.setValue(0);
    this.show(WHOLE);
  }

  private show(zoom: Zoom) {
    this.zoom = keepInFrame(zoom, this.handlers.getSize());
    this.scale.setValue(this.zoom.scale);
    this.x.setValue(this.zoom.x);
    this.y.setValue(this.zoom.y);
  }

  private begin() {
    this.zoomAtStart = this.zoom;
    this.distanceAtStart = 0;
    this.hasPinched = false;
    clearTimeout(this.longPress);
    this.longPress = setTimeout(() => {
      this.longPress = undefined;
      this.handlers.onLongPress();
    }, LONG_PRESS_MS);
  }

  private move({ nativeEvent }: GestureResponderEvent, { dx, dy }: PanResponderGestureState) {
    if (Math.hypot(dx, dy) > TAP_DISTANCE || nativeEvent.touches.length > 1) clearTimeout(this.longPress);
    if (nativeEvent.touches.length > 1) return this.pinch(nativeEvent.touches.slice(0, 2));
    // The finger that stays after a pinch would make the picture jump.
    if (this.hasPinched) return;
    const { scale, x, y } = this.zoomAtStart;
    // An enlarged picture is dragged itself; at scale 1 the strip moves. Towards a side without a
    // neighbour it follows at a third: 90 of finger gives 30.
    if (scale > 1) this.show({ scale, x: x + dx, y: y + dy });
    else this.slide.setValue(this.handlers.hasNeighbour(dx < 0 ? 1 : -1) ? dx : dx / 3);
  }

  private pinch(touches: GestureResponderEvent['nativeEvent']['touches']) {
    this.hasPinched = true;
    this.slide.setValue(0);
    // Measured once per gesture, 0 meaning not yet. Fingers that go from 100 to 150 apart on a
    // picture at scale 2 ask for scale 3.
    this.distanceAtStart ||= distanceOf(touches);
    const scale = (this.zoomAtStart.scale * distanceOf(touches)) / this.distanceAtStart;
    this.show(zoomAround(this.zoomAtStart, scale, middleOf(touches, this.handlers.getSize())));
  }

  private end(event: GestureResponderEvent, { dx, dy, vx }: PanResponderGestureState) {
    // The timer empties this field when it fires, whereas `clearTimeout` leaves it set. Undefined
    // thus means that the long press was reported, and letting go must not count as a tap too.
    const wasLongPress = this.longPress === undefined;
    clearTimeout(this.longPress);
    if (wasLongPress || this.hasPinched) return this.settle(0);
    if (Math.hypot(dx, dy) <= TAP_DISTANCE) return this.countTap(event);
    const { width } = this.handlers.getSize();
    const step = dx < 0 ? 1 : -1;
    // At a width of 400 a drag of more than 100 turns the page; with a speed above 0.3, more than
    // 16 is enough.
    const isFar = Math.abs(dx) > width / 4 || (Math.abs(vx) > 0.3 && Math.abs(dx) > 2 * TAP_DISTANCE);
    if (this.zoom.scale === 1 && isFar && this.handlers.hasNeighbour(step)) this.settle(step);
    else this.settle(0);
  }

  /** One tap closes the viewer, so it waits for a second one, which enlarges. */
  private countTap({ nativeEvent }: GestureResponderEvent) {
    this.slide.setValue(0);
    if (this.tap === undefined) {
      this.tap = setTimeout(() => {
        this.tap = undefined;
        this.handlers.onTap();
      }, DOUBLE_TAP_MS);
      return;
    }
    clearTimeout(this.tap);
    this.tap = undefined;
    // `middleOf` takes two touches, so the tap is passed twice and is its own middle.
    const point = middleOf([nativeEvent, nativeEvent], this.handlers.getSize());
    this.show(this.zoom.scale > 1 ? WHOLE : zoomAround(WHOLE, CLOSE_UP, point));
  }

  private settle(step: 1 | -1 | 0) {
    // Step 1 moves the strip left, to -400 at a width of 400; 0 brings it back. `onStep` waits for
    // the end of the slide.
    const toValue = -step * this.handlers.getSize().width;
    Animated.timing(this.slide, { toValue, duration: SLIDE_MS, useNativeDriver: false }).start(() => {
      if (step !== 0) this.handlers.onStep(step);
    });
  }
}
