/**
 * Describes a source of random bytes and SHA-256 digests, and provides it from the browser's Web
 * Crypto.
 */
export interface Digests {
  randomBytes(count: number): Uint8Array;
  sha256(bytes: Uint8Array<ArrayBuffer>): Promise<ArrayBuffer>;
}

export const digests: Digests = {
  randomBytes: count => crypto.getRandomValues(new Uint8Array(count)),
  sha256: bytes => crypto.subtle.digest('SHA-256', bytes),
};
