import { createHash } from 'node:crypto';

/** Lower-case hexadecimal MD5 of the joined texts. Used for signatures and hashes of the protocol. */
export function md5(...pieces: readonly (string | number)[]): string {
  return createHash('md5').update(pieces.join('')).digest('hex');
}
