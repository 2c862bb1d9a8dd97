const UNITS = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB'];

/** In three digits, such as "1.50 KB"; four where the next unit has not begun. */
export const bytesToSize = (bytes = 0): string => {
  if (bytes < 1) return '0 B';
  const unit = Math.min(Math.floor(Math.log2(bytes) / 10), UNITS.length - 1);
  const value = bytes / 1024 ** unit;
  return `${value < 999.5 ? value.toPrecision(3) : Math.floor(value)} ${UNITS[unit]}`;
};
