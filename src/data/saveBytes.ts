import { create, type Message, toBinary } from '@bufbuild/protobuf';
import { BinaryWriter, base64Encode, WireType } from '@bufbuild/protobuf/wire';
import { md5 } from '#framework/md5';
import * as pb from '#schema/pb';
import { OPERATION_LOG_PART, partsOf, SAVE_PARTS } from './saveParts';

/** Each part encoded alone, by number: what changed is found by comparing, and the whole is put together from them. */
export type PartBytes = ReadonlyMap<number, Uint8Array>;

export function encodeParts(parts: ReadonlyMap<number, Message>): PartBytes {
  const encoded = new Map<number, Uint8Array>();
  for (const { no, schema } of SAVE_PARTS) {
    const message = parts.get(no);
    if (message) encoded.set(no, toBinary(schema, message));
  }
  return encoded;
}

/** The encoding of the whole save: the same bytes that its message gives. */
export function joinParts(parts: PartBytes): Uint8Array {
  const writer = new BinaryWriter();
  for (const { no } of SAVE_PARTS) {
    const bytes = parts.get(no);
    if (bytes) writer.tag(no, WireType.LengthDelimited).bytes(bytes);
  }
  return writer.finish();
}

export function sameBytes(a: Uint8Array | undefined, b: Uint8Array | undefined): boolean {
  if (a?.length !== b?.length || !a || !b) return false;
  for (let index = 0; index < a.length; index++) if (a[index] !== b[index]) return false;
  return true;
}

export const sameParts = (a: PartBytes, b: PartBytes): boolean =>
  a.size === b.size && [...a].every(([no, bytes]) => sameBytes(bytes, b.get(no)));

/** What both sides call the save: its digest without the log of gains, which the server books and does not keep. */
export function digestOfParts(parts: PartBytes): string {
  const emptyLog = toBinary(pb.UserOperationDataSchema, create(pb.UserOperationDataSchema));
  return md5(base64Encode(joinParts(new Map([...parts, [OPERATION_LOG_PART, emptyLog]]))));
}

export const digestOfSave = (save: pb.UserData): string => md5(base64Encode(joinParts(encodeParts(partsOf(save)))));
