/**
 * Resolves at once without registering anything, so a waiting caller goes on.
 */
export const install = async (): Promise<void> => undefined;
