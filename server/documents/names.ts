import { refuse } from '../refuse';

const LONGEST = 255;

/** A name that could open or leave a folder would be one on the phones that download the file. */
export const requireName = (name: unknown): string => {
  const text = String(name ?? '').trim();
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it looks for.
  const isUnsafe = /[/\\\u0000-\u001f]/.test(text) || text === '.' || text === '..';
  if (!text || isUnsafe || text.length > LONGEST) refuse(400, '文件名无效');
  return text;
};

const split = (name: string) => {
  const dot = name.lastIndexOf('.');
  return dot > 0 ? [name.slice(0, dot), name.slice(dot)] : [name, ''];
};

/** The name itself, or "name(1)" where it is taken. */
export const freeName = (name: string, taken: string[]): string => {
  const [stem, extension] = split(name);
  let free = name;
  for (let count = 1; taken.includes(free); count += 1) free = `${stem}(${count})${extension}`;
  return free;
};
