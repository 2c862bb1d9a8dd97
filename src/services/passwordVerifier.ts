import type { PasswordVerifier } from '@/core/storage';
import { digests } from '@/platform/digests';

const SALT_BYTES = 16;
const WORK_BYTES = 16 * 1024 * 1024;

const toHex = (bytes: Uint8Array) => Array.from(bytes, byte => byte.toString(16).padStart(2, '0')).join('');

/**
 * Salt and password over and over, as in OpenPGP: whoever gets hold of the phone's document pays for each
 * guess with a digest of all these bytes.
 */
const repeat = (text: string) => {
  const seed = new TextEncoder().encode(text);
  const bytes = new Uint8Array(WORK_BYTES);
  bytes.set(seed);
  for (let filled = seed.length; filled < WORK_BYTES; filled *= 2) bytes.copyWithin(filled, 0, filled);
  return bytes;
};

const digestPassword = async (password: string, salt: string) =>
  toHex(new Uint8Array(await digests.sha256(repeat(salt + password))));

/** By it a password can be checked without a network; the password cannot be read from it. */
export const createVerifier = async (password: string): Promise<PasswordVerifier> => {
  const salt = toHex(digests.randomBytes(SALT_BYTES));
  return { salt, digest: await digestPassword(password, salt) };
};

export const isVerified = async (password: string, { salt, digest }: PasswordVerifier): Promise<boolean> =>
  (await digestPassword(password, salt)) === digest;
