import { createHash } from 'node:crypto';

/** Signs and digests of the wire: lower-case hexadecimal MD5 of the joined texts. */
export function md5(...pieces: readonly (string | number)[]): string {
  return createHash('md5').update(pieces.join('')).digest('hex');
}
