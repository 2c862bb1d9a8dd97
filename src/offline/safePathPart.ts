/**
 * A name from outside (a user, a file, an address) as one part of a path: it can neither open a folder of
 * its own nor climb out of the one it stands in.
 */
export const safePathPart = (name: string | number): string => {
  const part = String(name).replace(/[/\\\0]/g, '_');
  return part === '.' || part === '..' ? part.replace(/\./g, '_') : part;
};
