/**
 * Whether so much time has gone by, also while the phone was asleep, when only its clock goes on. One that was put back
 * meanwhile makes no wait longer.
 */
export const hasPassed = (ms: number, since: number): boolean => {
  const passed = Date.now() - since;
  return passed >= ms || passed < 0;
};
