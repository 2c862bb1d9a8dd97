import type { Animated, GestureResponderEvent } from 'react-native';
import { PictureGestures } from './PictureGestures';

/** Fingers side by side; one that has gone is null, and the others keep their numbers. */
const touch = (pageY: number, ...spots: (number | null)[]) => {
  const touches = spots.flatMap((pageX, identifier) => (pageX === null ? [] : { identifier, pageX, pageY }));
  return { nativeEvent: { ...touches[0], touches, timestamp: 0 } } as unknown as GestureResponderEvent;
};

const read = (value: Animated.Value) => Number(JSON.stringify(value));

/** A picture in a frame that begins at 200, 100 of its page. */
const open = (onTap = jest.fn()) => {
  const size = { width: 400, height: 600 };
  const gestures = new PictureGestures({
    getSize: () => size,
    getPictureSize: () => ({ width: size.width, height: 200 }),
    measure: onMeasured => onMeasured(0, 0, size.width, size.height, 200, 100),
    hasNeighbour: () => false,
    onStep: jest.fn(),
    onTap,
    onLongPress: jest.fn(),
  });
  /** How large it is, and what lies at a spot of the page, counted from the picture's middle. */
  const see = (pageX: number, pageY: number) => {
    const [scale, x, y] = [gestures.scale, gestures.x, gestures.y].map(read);
    return [scale, Math.round((pageX - 400 - x) / scale), Math.round((pageY - 400 - y) / scale)];
  };
  return { gestures, size, see, ...gestures.handlers };
};

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it('keeps what lies between two fingers there, wherever they go', () => {
  const { see, onResponderGrant, onResponderStart, onResponderMove } = open();
  onResponderGrant(touch(300, 340));
  onResponderStart(touch(300, 340, 440));
  onResponderMove(touch(300, 290, 490));
  expect(see(390, 300)).toEqual([2, -10, -100]);
  onResponderMove(touch(320, 330, 530));
  expect(see(430, 320)).toEqual([2, -10, -100]);
  // One goes on alone, and the other comes back elsewhere.
  onResponderMove(touch(330, null, 540));
  onResponderStart(touch(330, 240, 540));
  expect(see(440, 330)).toEqual([2, -10, -100]);
  // As far apart as on no phone: it grows no further, and slides nowhere.
  onResponderMove(touch(330, -460, 1240));
  expect(see(390, 330)).toEqual([5, -35, -100]);
  // However far they go, the edge of the low picture stays in the middle.
  onResponderMove(touch(3000, -460, 1240));
  expect(see(400, 400)).toEqual([5, -33, -100]);
});

it('enlarges what was tapped twice, and stays in a frame that gets narrower', () => {
  const { gestures, size, see, onResponderGrant, onResponderRelease } = open();
  for (const _tap of [1, 2]) {
    jest.advanceTimersByTime(150);
    onResponderGrant(touch(400, 250));
    jest.advanceTimersByTime(150);
    onResponderRelease(touch(400, 250));
  }
  expect(see(250, 400)).toEqual([2.5, -150, 0]);
  size.width = 100;
  gestures.fit();
  expect(read(gestures.x)).toBe(75);
});

it('is not closed by a swipe that was taken back', () => {
  const onTap = jest.fn();
  const { onResponderGrant, onResponderMove, onResponderRelease } = open(onTap);
  onResponderGrant(touch(400, 250));
  for (const x of [330, 252]) onResponderMove(touch(400, x));
  onResponderRelease(touch(400, 252));
  jest.runAllTimers();
  expect(onTap).not.toHaveBeenCalled();
});
