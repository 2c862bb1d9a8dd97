/** Runs in this process, which is the server's too, and in each page of the phone. */
export const shiftClock = (by: number): void => {
  const { now } = Date;
  Date.now = () => now() + by;
  globalThis.Date = new Proxy(Date, {
    // A method: the compiler would give an arrow a name, with a helper that pages don't have.
    construct(target, given, self) {
      return Reflect.construct(target, given.length ? given : [Date.now()], self);
    },
  });
};

/** Every journey begins at noon of the same Wednesday, whatever the real clock says. NOW names another time. */
export const CLOCK_SHIFT = Date.parse(process.env.NOW ?? '2026-09-16T12:00+08:00') - Date.now();

shiftClock(CLOCK_SHIFT);

/** The phone's date today, or so many days later: "2026-09-16". */
export const dayAfter = (days = 0): string =>
  new Date(Date.now() + days * 86_400_000).toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' });
