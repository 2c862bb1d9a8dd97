/** What the pictures of each kind begin with. */
const KINDS = { png: /^\x89PNG/, gif: /^GIF8/, webp: /^RIFF.{4}WEBP/s, heic: /^.{4}ftyp(he|mi)/s };

export const START_LENGTH = 12;

/** The ending of a picture's name, by its first bytes. */
export const pictureKind = (start: Uint8Array): string => {
  const text = String.fromCharCode(...start);
  return Object.entries(KINDS).find(([, beginning]) => beginning.test(text))?.[0] ?? 'jpg';
};
