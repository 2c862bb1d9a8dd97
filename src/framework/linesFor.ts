import { PixelRatio } from 'react-native';

/**
 * For a name that takes so many lines in common letters: two names often differ at their ends alone. Large letters take
 * more lines, and still more beside a title that has grown as well.
 */
export const linesFor = (lines: number): number => Math.ceil(lines * PixelRatio.getFontScale() ** 2);
