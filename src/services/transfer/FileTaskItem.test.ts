/*
 * Checks the size text for empty, small and large byte counts.
 */
import { formatSize } from './FileTaskItem';

// 1023 keeps B, since only 1024 and up is divided.
it.each([
  [0, '0B'],
  [undefined, '0B'],
  [512, '512.00B'],
  [1023, '1023.00B'],
  [1536, '1.50KB'],
  [1_048_576, '1.00MB'],
])('writes %s bytes as %s', (bytes, text) => {
  expect(formatSize(bytes)).toBe(text);
});
