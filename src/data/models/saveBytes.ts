import { create, fromBinary, type Message, toBinary } from '@bufbuild/protobuf';
import { BinaryWriter, base64Encode, WireType } from '@bufbuild/protobuf/wire';
import { md5 } from '#framework/utils/md5';
import * as pb from '#schema/pb';
import { OPERATION_LOG_PART, SAVE_PARTS } from './saveParts';

/** Encoded parts of the save by their numbers. Their bytes are compared to find the parts that have changed. */
export type PartBytes = ReadonlyMap<number, Uint8Array>;

export function encodeParts(parts: ReadonlyMap<number, Message>): PartBytes {
  const encoded = new Map<number, Uint8Array>();
  for (const { no, schema } of SAVE_PARTS) {
    const message = parts.get(no);
    if (message) encoded.set(no, toBinary(schema, message));
  }
  return encoded;
}

/** Returns the encoding of the whole save, joined from its encoded parts. */
export function joinParts(parts: PartBytes): Uint8Array {
  const writer = new BinaryWriter();
  for (const { no } of SAVE_PARTS) {
    const bytes = parts.get(no);
    if (bytes) writer.tag(no, WireType.LengthDelimited).bytes(bytes);
  }
  return writer.finish();
}

export const decodeParts = (parts: PartBytes): pb.UserData => fromBinary(pb.UserDataSchema, joinParts(parts));

export function sameBytes(a: Uint8Array | undefined, b: Uint8Array | undefined): boolean {
  if (a?.length !== b?.length || !a || !b) return false;
  for (let index = 0; index < a.length; index++) if (a[index] !== b[index]) return false;
  return true;
}

export const sameParts = (a: PartBytes, b: PartBytes): boolean =>
  a.size === b.size && [...a].every(([no, bytes]) => sameBytes(bytes, b.get(no)));

/** Returns the text of an upload. Its MD5 is the digest of the upload. The log of gains is empty in it. */
export const textOfParts = (parts: PartBytes): string =>
  base64Encode(joinParts(new Map([...parts, [OPERATION_LOG_PART, new Uint8Array()]])));

/** Returns the digest of a save that the server has sent. Its log of gains counts as it is, even if it is missing. */
export const digestOfReply = ({ data = create(pb.UserDataSchema) }: pb.NsUserData): string =>
  md5(base64Encode(toBinary(pb.UserDataSchema, data)));
