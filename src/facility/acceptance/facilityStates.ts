/** The states of an entry, in the order in which the filter offers them. */
export const FACILITY_STATES: Record<string, { code: string; name: string } | undefined> = {
  UNACCEPT: { code: 'unaccept', name: '待验收' },
  ACCEPTED: { code: 'accepted', name: '验收合格' },
  UNCONFIRM: { code: 'unconfirm', name: '待确认' },
  UNTEST: { code: 'untest', name: '待送检' },
  TESTING: { code: 'testing', name: '送检中' },
  UNRETEST: { code: 'unretest', name: '待复检' },
  RETESTING: { code: 'retesting', name: '复检中' },
  TESTED: { code: 'tested', name: '送检合格' },
  EXIT: { code: 'exit', name: '退场' },
};

export const PASSED_COLOR = '#70C070';
export const FAILED_COLOR = '#FF4F4F';
/**
 * For every state without a colour of its own, such as unaccept or testing, and for codes that are
 * not known.
 */
const OPEN_COLOR = '#FFA544';

/**
 * Keyed by the code in lower case, whereas FACILITY_STATES is keyed in upper case. A new state
 * that ends a bill needs an entry here, or it shows as open.
 */
const COLORS: Record<string, string | undefined> = {
  accepted: PASSED_COLOR,
  tested: PASSED_COLOR,
  exit: FAILED_COLOR,
};

/**
 * Puts the code in upper case to find its key, so 'exit' finds EXIT. A missing or unknown code
 * gives an empty string.
 */
export const toQcStateShow = (code?: string | null): string =>
  FACILITY_STATES[code?.toUpperCase() ?? '']?.name ?? '';
export const toQcStateShowColor = (code?: string | null): string => COLORS[code ?? ''] ?? OPEN_COLOR;
