const median = (times: number[]) => [...times].sort((a, b) => a - b)[Math.floor(times.length / 2)];

const time = async (work: () => unknown): Promise<number> => {
  const start = performance.now();
  await work();
  return performance.now() - start;
};

export const printRatio = (name: string, ours: number[], bare: number[]): void => {
  const [our, their] = [ours, bare].map(median);
  console.log(`${name}: ${(our / their).toFixed(2)} (${our.toFixed(2)} ms against ${their.toFixed(2)} ms)`);
};

/**
 * Runs both in turns, so that a busy machine slows them alike, and prints how much longer ours takes. What has to
 * be made ready for each of them is not counted.
 */
export const compare = async (
  name: string,
  rounds: number,
  ours: () => unknown,
  bare: () => unknown,
  [prepareOurs, prepareBare]: (() => unknown)[] = [],
): Promise<void> => {
  const times: [number[], number[]] = [[], []];
  for (let round = 0; round < rounds; round += 1) {
    await prepareOurs?.();
    times[0].push(await time(ours));
    await prepareBare?.();
    times[1].push(await time(bare));
  }
  printRatio(name, ...times);
};
