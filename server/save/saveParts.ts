/*
 * Converts a save between its message and a map of encoded parts, so that single parts can be
 * replaced without decoding the others.
 */
import { BinaryReader, BinaryWriter, WireType } from '@bufbuild/protobuf/wire';
import { decode, encode } from '#schema/codec';
import { type UserData, UserDataSchema } from '#schema/pb';

/** The encoded parts of a save, by their field numbers. */
export type SaveParts = ReadonlyMap<number, Uint8Array>;

/**
 * Fields that are not length-delimited are skipped and do not reach the map.
 */
export function splitSave(save: UserData): Map<number, Uint8Array> {
  const parts = new Map<number, Uint8Array>();
  const reader = new BinaryReader(encode(UserDataSchema, save));
  while (reader.pos < reader.len) {
    const [number, type] = reader.tag();
    if (type === WireType.LengthDelimited) parts.set(number, reader.bytes());
    else reader.skip(type, number);
  }
  return parts;
}

/**
 * Writes the parts in map order, which does not matter to the decoder.
 */
export function joinSave(parts: SaveParts): UserData {
  const writer = new BinaryWriter();
  for (const [number, bytes] of parts) writer.tag(number, WireType.LengthDelimited).bytes(bytes);
  return decode(UserDataSchema, writer.finish());
}
