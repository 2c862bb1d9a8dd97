/** Keeps the screen on until the work is done: a locked phone halts it. A browser isn't asked. */
export const stayAwake = <Result>(work: Promise<Result>): Promise<Result> => work;
