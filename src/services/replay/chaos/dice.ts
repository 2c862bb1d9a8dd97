/** Chances that a seed repeats. */
export interface Dice {
  /** From 0 to below `sides`. */
  roll(sides: number): number;
  happens(percent: number): boolean;
  pick<Item>(items: readonly Item[]): Item;
}

export const dice = (seed: number): Dice => {
  let state = seed >>> 0;
  const next = () => {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const roll = (sides: number) => Math.floor(next() * sides);
  return { roll, happens: percent => roll(100) < percent, pick: items => items[roll(items.length)] };
};
