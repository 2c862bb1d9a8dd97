const DAY_MS = 86_400_000;

const twoDigits = (value: number) => String(value).padStart(2, '0');

const toDayText = (date: Date) =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;

const daysInMonth = (year: number, month: number) => new Date(year, month, 0).getDate();

const shiftMonth = (day: string | null | undefined, by: 1 | -1) => {
  const [year, month, date] = (day || DateUtil.getDay()).split('-').map(Number);
  const first = new Date(year, month - 1 + by, 1);
  const last = daysInMonth(first.getFullYear(), first.getMonth() + 1);
  return toDayText(new Date(first.getFullYear(), first.getMonth(), Math.min(date, last)));
};

/** Dates in the phone's own time zone; a day text reads "2024-05-16". */
export class DateUtil {
  static formatDate(time: number | string, pattern?: string | null): string {
    const date = new Date(Number.parseInt(String(time), 10));
    const fields: [string, number][] = [
      ['M', date.getMonth() + 1],
      ['d', date.getDate()],
      ['h', date.getHours()],
      ['m', date.getMinutes()],
      ['s', date.getSeconds()],
      ['q', Math.floor(date.getMonth() / 3) + 1],
      ['S', date.getMilliseconds()],
    ];
    const withYear = (pattern ?? 'yyyy-MM-dd hh:mm').replace(/y+/, run =>
      String(date.getFullYear()).slice(-run.length),
    );
    return fields.reduce(
      (text, [letter, value]) =>
        text.replace(new RegExp(`${letter}+`), run => (run.length === 1 ? String(value) : twoDigits(value))),
      withYear,
    );
  }

  static isToday(time: number): boolean {
    return toDayText(new Date(time)) === DateUtil.getDay();
  }

  static getDay(daysFromToday = 0): string {
    return toDayText(new Date(Date.now() + daysFromToday * DAY_MS));
  }

  static getPreMonth(day?: string | null): string {
    return shiftMonth(day, -1);
  }

  static getNextMonth(day?: string | null): string {
    return shiftMonth(day, 1);
  }

  static doHandleMonth<Value extends number | string>(value: Value): Value | string {
    return String(value).length === 1 ? `0${value}` : value;
  }

  static getTime(day: string): number {
    const [year, month, date] = day.split('-').map(Number);
    return new Date(year, month - 1, date).getTime();
  }

  /** With which the day of that time has begun here. */
  static toMidnight(time: number): number {
    return DateUtil.getTime(toDayText(new Date(time)));
  }

  /** Whether it names a day and no time of it. */
  static isDay = (value: unknown): boolean => /^\d+-\d+-\d+$/.test(String(value));

  /** Of whatever a record holds as its time; a day begins at its midnight here. */
  static toTime(value: unknown): number {
    if (DateUtil.isDay(value)) return DateUtil.getTime(String(value));
    const time = Number(value);
    // Where a date is missing, some records hold a 0, of which `Date.parse` would make a day in 2000.
    return Number.isNaN(time) ? Date.parse(String(value)) : time || Number.NaN;
  }
}
