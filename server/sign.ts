import { createHash } from 'node:crypto';

/** Returns the MD5 hash of the joined texts, in lower-case hexadecimal digits. */
export function md5(...pieces: readonly (string | number)[]): string {
  return createHash('md5').update(pieces.join('')).digest('hex');
}
