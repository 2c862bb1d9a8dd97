import { PixelRatio } from 'react-native';

/**
 * Two names often differ at their ends alone. Of large letters fewer stand on a line, and all the fewer beside a title
 * that has grown as well.
 */
export const linesFor = (lines: number): number => Math.ceil(lines * PixelRatio.getFontScale() ** 2);
