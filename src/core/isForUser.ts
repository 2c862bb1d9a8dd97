/** Engines and gateways speak of themselves; users are told only what was written for them. */
export const isForUser = (text = ''): boolean => /[\u4e00-\u9fa5]/.test(text);
