/** Without a network nothing is known of basic data that were never cached; that is not the same as having none. */
export class NotCached extends Error {
  constructor(name = '基础数据') {
    super(`${name}未缓存，请恢复网络模式后重试`);
  }
}

/** Offline the device answers nothing at all for what it does not have. */
export const requireCached = <Known>(answer: Known | null, name?: string): Known => {
  if (answer === null) throw new NotCached(name);
  return answer;
};
