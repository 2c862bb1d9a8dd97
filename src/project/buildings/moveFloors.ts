import type { Floor, Id } from '@/core/types';

/** Moves each of the floors by one place; nothing when the first of them has none to move to. */
export const moveFloors = (floors: Floor[], chosen: Id[], step: 1 | -1): Floor[] | null => {
  const isChosen = ({ id }: Floor) => chosen.includes(id);
  const moved = new Map(floors.flatMap((floor, index) => (isChosen(floor) ? [[index + step, floor]] : [])));
  if (moved.size === 0 || moved.has(-1) || moved.has(floors.length)) return null;
  const others = floors.filter(floor => !isChosen(floor));
  return floors.map((_, index) => ({ ...(moved.get(index) ?? others.shift()!), orderNum: index + 1 }));
};
