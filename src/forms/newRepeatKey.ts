/** Names one create over all its tries, so that the server does the work once. */
export const newRepeatKey = (): string => `${Date.now()}-${Math.random().toString(36).slice(2)}`;
