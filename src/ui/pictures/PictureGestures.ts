import { Animated, type GestureResponderEvent, type MeasureOnSuccessCallback } from 'react-native';
import { CLOSE_UP, distanceOf, keepInFrame, middleOf, type Size, WHOLE, type Zoom, zoomAround } from './zoom';

type Touches = GestureResponderEvent['nativeEvent']['touches'];

interface Viewer {
  getSize(): Size;
  /** As the whole picture lies in the frame. */
  getPictureSize(): Size;
  /** Below a header or in a wide window, the frame isn't the whole page. */
  measure(onMeasured: MeasureOnSuccessCallback): void;
  /** Whether there is a picture in this direction. */
  hasNeighbour(step: 1 | -1): boolean;
  onStep(step: 1 | -1): void;
  onTap(): void;
  onLongPress(): void;
}

const TAP_DISTANCE = 8;
const DOUBLE_TAP_MS = 250;
const FLICK_MS = 250;
const FLICK_DISTANCE = 24;
const LONG_PRESS_MS = 500;
const SLIDE_MS = 200;

/** Swiping, pinching and tapping on a strip of pictures; the views follow `slide` and the zoom values. */
export class PictureGestures {
  readonly slide = new Animated.Value(0);
  readonly scale = new Animated.Value(1);
  readonly x = new Animated.Value(0);
  readonly y = new Animated.Value(0);
  private zoom = WHOLE;
  private corner = { pageX: 0, pageY: 0 };
  private fingers: Touches = [];
  private hasPinched = false;
  /** Also when it has come back since: that is no tap. */
  private hasMoved = false;
  private startPoint = { pageX: 0, pageY: 0, timestamp: 0 };
  private longPress: ReturnType<typeof setTimeout> | undefined;
  private tap: ReturnType<typeof setTimeout> | undefined;
  private isSecondTap = false;

  constructor(private viewer: Viewer) {}

  readonly handlers = {
    onStartShouldSetResponder: () => true,
    onResponderGrant: (event: GestureResponderEvent) => this.begin(event),
    /** Comes for each finger. */
    onResponderStart: ({ nativeEvent }: GestureResponderEvent) => {
      this.fingers = nativeEvent.touches;
    },
    onResponderMove: (event: GestureResponderEvent) => this.move(event),
    onResponderRelease: (event: GestureResponderEvent) => this.end(event),
    onResponderTerminate: () => {
      clearTimeout(this.longPress);
      this.settle(0);
    },
  };

  /** Timers of a viewer that has been closed must not act on the page behind it. */
  stop(): void {
    clearTimeout(this.longPress);
    clearTimeout(this.tap);
  }

  reset(): void {
    this.slide.setValue(0);
    this.show(WHOLE);
  }

  /** The frame has another size. */
  fit(): void {
    this.show(this.zoom);
  }

  private show(zoom: Zoom) {
    this.zoom = keepInFrame(zoom, this.viewer.getSize(), this.viewer.getPictureSize());
    this.scale.setValue(this.zoom.scale);
    this.x.setValue(this.zoom.x);
    this.y.setValue(this.zoom.y);
  }

  /** The way of the first finger since it came down. */
  private wayOf({ pageX, pageY }: GestureResponderEvent['nativeEvent']) {
    return { dx: pageX - this.startPoint.pageX, dy: pageY - this.startPoint.pageY };
  }

  private begin({ nativeEvent: { pageX, pageY, timestamp } }: GestureResponderEvent) {
    this.startPoint = { pageX, pageY, timestamp };
    this.hasPinched = false;
    this.hasMoved = false;
    // However long a second touch lasts, the viewer must not close under it.
    this.isSecondTap = this.tap !== undefined;
    clearTimeout(this.tap);
    this.tap = undefined;
    // Not before: the page was still sliding in when its frame got its size.
    this.viewer.measure((_x, _y, _width, _height, pageX, pageY) => {
      this.corner = { pageX, pageY };
    });
    clearTimeout(this.longPress);
    this.longPress = setTimeout(() => {
      this.longPress = undefined;
      this.viewer.onLongPress();
    }, LONG_PRESS_MS);
  }

  private move({ nativeEvent }: GestureResponderEvent) {
    const { dx, dy } = this.wayOf(nativeEvent);
    const touches = nativeEvent.touches.slice(0, 2);
    this.hasPinched ||= touches.length > 1;
    this.hasMoved ||= this.hasPinched || Math.hypot(dx, dy) > TAP_DISTANCE;
    if (this.hasMoved) clearTimeout(this.longPress);
    if (this.hasPinched || this.zoom.scale > 1) this.follow(touches);
    else this.slide.setValue(this.viewer.hasNeighbour(dx < 0 ? 1 : -1) ? dx : dx / 3);
    this.fingers = touches;
  }

  /** Step by step, so that the picture doesn't jump when a finger comes or goes. */
  private follow(touches: Touches) {
    const before = touches.map(
      touch => this.fingers.find(({ identifier }) => identifier === touch.identifier) ?? touch,
    );
    const factor = distanceOf(touches) / distanceOf(before);
    this.slide.setValue(0);
    this.show(zoomAround(this.zoom, factor, this.middleOf(before), this.middleOf(touches)));
  }

  private middleOf(touches: { pageX: number; pageY: number }[]) {
    return middleOf(touches, this.viewer.getSize(), this.corner);
  }

  private end(event: GestureResponderEvent) {
    const { dx } = this.wayOf(event.nativeEvent);
    const wasLongPress = this.longPress === undefined;
    clearTimeout(this.longPress);
    // A browser would send a click after it, which closes the sheet that has opened under the finger.
    if (wasLongPress) event.preventDefault();
    if (wasLongPress || this.hasPinched) return this.settle(0);
    if (!this.hasMoved) return this.countTap(event);
    const { width } = this.viewer.getSize();
    const step = dx < 0 ? 1 : -1;
    const isFlick = event.nativeEvent.timestamp - this.startPoint.timestamp < FLICK_MS;
    const isFar = Math.abs(dx) > (isFlick ? FLICK_DISTANCE : width / 4);
    if (this.zoom.scale === 1 && isFar && this.viewer.hasNeighbour(step)) this.settle(step);
    else this.settle(0);
  }

  /** One tap closes the viewer, so it waits for a second one, which enlarges. */
  private countTap({ nativeEvent }: GestureResponderEvent) {
    this.slide.setValue(0);
    if (!this.isSecondTap) {
      this.tap = setTimeout(() => {
        this.tap = undefined;
        this.viewer.onTap();
      }, DOUBLE_TAP_MS);
      return;
    }
    this.show(this.zoom.scale > 1 ? WHOLE : zoomAround(WHOLE, CLOSE_UP, this.middleOf([nativeEvent])));
  }

  private settle(step: 1 | -1 | 0) {
    const toValue = -step * this.viewer.getSize().width;
    Animated.timing(this.slide, { toValue, duration: SLIDE_MS, useNativeDriver: false }).start(() => {
      if (step !== 0) this.viewer.onStep(step);
    });
  }
}
