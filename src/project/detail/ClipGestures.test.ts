/*
 * Drives ClipGestures with made-up touches and times, and reads the resulting clip after a pinch,
 * a double tap and a drag.
 */
import { ClipGestures } from './ClipGestures';

const at = (pageX: number, pageY = 0) => ({ pageX, pageY });

// Both limits are exclusive: 1.5 and 4 leave the zoom at 1. The later move to 300 must not shift
// the picture, since the second finger made the class forget the first.
it.each([
  [1.5, 1],
  [1.51, 1.51],
  [3.99, 3.99],
  [4, 1],
  [0.5, 1],
])('fingers that end %d times as far apart enlarge to %d', (factor, zoom) => {
  const gestures = new ClipGestures();
  gestures.start([at(0)], 0);
  gestures.start([at(0), at(100)], 10);
  gestures.move([at(0), at(100 * factor)]);
  gestures.end();
  gestures.move([at(300)]);
  expect(gestures.clip).toEqual({ zoom, x: 0, y: 0 });
});

it.each([
  [250, 2],
  [251, 1],
])('two taps within %d ms enlarge to %d', (pause, zoom) => {
  const gestures = new ClipGestures();
  gestures.start([at(5)], 1000);
  gestures.end();
  gestures.start([at(5)], 1000 + pause);
  expect(gestures.clip.zoom).toBe(zoom);
});

// Across, 10.9 is cut to 10, then come 10 and -5, which makes 15. Lifting the finger between drags
// keeps the offset.
it('follows a finger from where it came down', () => {
  const gestures = new ClipGestures();
  gestures.start([at(100, 100)], 0);
  gestures.move([at(110.9, 95)]);
  gestures.move([at(120.9, 90)]);
  gestures.end();
  gestures.start([at(0, 0)], 1000);
  gestures.move([at(-5, 5)]);
  expect(gestures.clip).toEqual({ zoom: 1, x: 15, y: -5 });
});
