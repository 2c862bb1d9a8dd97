/*
 * Turns a box into its eight corner points, z varying fastest.
 */
import type { Box3 } from 'three';
import type { Point } from './Marks';

export const corners = ({ min, max }: Box3): Point[] =>
  [min.x, max.x].flatMap(x => [min.y, max.y].flatMap(y => [min.z, max.z].map(z => ({ x, y, z }))));
