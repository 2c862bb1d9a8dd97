const last = new Map<string, Promise<unknown>>();

/** Work under one key begins when the earlier work under it has ended, well or badly. */
export const takeTurns = async <Result>(key: string, work: () => Promise<Result>): Promise<Result> => {
  const earlier = last.get(key);
  const turn = (earlier ?? Promise.resolve()).catch(() => undefined).then(work);
  last.set(key, turn);
  try {
    return await turn;
  } finally {
    if (last.get(key) === turn) last.delete(key);
  }
};
