/** Ends a login that the server knows by its cookies. A page can drop only those it may read. */
export const clearCookies = (): void => {
  for (const cookie of document.cookie.split(';')) {
    const name = cookie.split('=')[0].trim();
    // biome-ignore lint/suspicious/noDocumentCookie: not every browser has the newer store.
    if (name) document.cookie = `${name}=; path=/; max-age=0`;
  }
};
