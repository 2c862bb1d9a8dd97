interface ScannedCode {
  path: string;
  pairs: Record<string, string>;
}

/** "/userinfo?userId=502" in its parts. What is no pair of a name and a value is left out. */
export const readCode = (text: string): ScannedCode => {
  if (text.startsWith('?')) return { path: '', pairs: {} };
  const [path, query = ''] = text.split('?');
  const pairs = query
    .split('&')
    .filter(piece => piece.indexOf('=') > 0 && piece.indexOf('=') < piece.length - 1)
    .map(piece => piece.split('='));
  return { path, pairs: Object.fromEntries(pairs) };
};
