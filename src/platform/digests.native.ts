/*
 * Takes random bytes and SHA-256 digests from `expo-crypto`.
 */
import { CryptoDigestAlgorithm, digest, getRandomBytes } from 'expo-crypto';
import type { Digests } from './digests';

export const digests: Digests = {
  randomBytes: getRandomBytes,
  sha256: bytes => digest(CryptoDigestAlgorithm.SHA256, bytes),
};
