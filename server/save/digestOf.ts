import { BinaryWriter, WireType } from '@bufbuild/protobuf/wire';
import { OPERATION_LOG_PART } from '#data/models/saveParts';
import { encode } from '#schema/codec';
import { type UserData, UserDataSchema } from '#schema/pb';
import { md5 } from '../sign';
import type { SaveParts } from './saveParts';

/** Returns the digest of a save that the game uploads. The log of gains counts as empty. */
export function digestOf(parts: SaveParts): string {
  const writer = new BinaryWriter();
  const all = new Map(parts).set(OPERATION_LOG_PART, new Uint8Array());
  for (const [number, bytes] of [...all].sort(([a], [b]) => a - b))
    writer.tag(number, WireType.LengthDelimited).bytes(bytes);
  return md5(Buffer.from(writer.finish()).toString('base64'));
}

/** Returns the digest of a save that the server has sent. This server sends no log of gains. */
export const digestOfServed = (save: UserData): string =>
  md5(Buffer.from(encode(UserDataSchema, save)).toString('base64'));
