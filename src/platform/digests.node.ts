/*
 * Takes both from Node's crypto; the digest is copied so that its `buffer` holds just those 32
 * bytes.
 */
import { createHash, randomBytes } from 'node:crypto';
import type { Digests } from './digests';

export const digests: Digests = {
  randomBytes: count => new Uint8Array(randomBytes(count)),
  sha256: async bytes => new Uint8Array(createHash('sha256').update(bytes).digest()).buffer,
};
