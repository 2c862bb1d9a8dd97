/** Of the longer side: sharp enough to judge a crack, small enough for a weak signal. */
export const LONGEST_SIDE = 2048;
export const QUALITY = 0.7;

export const withExtension = (name: string, extension: string): string =>
  `${name.replace(/\.[^.]*$/, '')}.${extension}`;
