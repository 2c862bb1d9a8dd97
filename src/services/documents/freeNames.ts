/**
 * Splits a name before its last dot, so that a number can go between stem and extension. A dot at
 * the very start doesn't count: ".env" has no extension.
 */
export const splitName = (name: string) => {
  const dot = name.lastIndexOf('.');
  return dot > 0 ? [name.slice(0, dot), name.slice(dot)] : [name, ''];
};

/** Each gets its own name, or "name(1)" where that is taken. */
export const withFreeNames = <File extends { name: string }>(files: File[], taken: string[]): File[] => {
  const names = new Set(taken);
  return files.map(file => {
    const [stem, extension] = splitName(file.name);
    let { name } = file;
    for (let count = 1; names.has(name); count += 1) name = `${stem}(${count})${extension}`;
    // Names given out count as taken too: two files "a.txt" in one call become "a.txt" and
    // "a.txt(1)" with the number before the extension, "a(1).txt".
    names.add(name);
    return { ...file, name };
  });
};
