import {
  create,
  type DescMessage,
  fromBinary,
  fromJson,
  type JsonValue,
  type Message,
  toJson,
} from '@bufbuild/protobuf';
import { base64Decode, base64Encode } from '@bufbuild/protobuf/wire';
import * as pb from '#schema/pb';
import { type PartBytes, sameBytes } from '../models/saveBytes';
import { partsOf, SAVE_PARTS } from '../models/saveParts';

/** Reads a local save. It is either one encoded text, or an object with one member for each part. */
export function readLocalSave(copy: unknown): pb.UserData {
  if (typeof copy === 'string') return fromBinary(pb.UserDataSchema, base64Decode(copy));
  const stored = (copy ?? {}) as Record<string, JsonValue>;
  const save = create(pb.UserDataSchema);
  const parts = SAVE_PARTS.flatMap(({ field, schema }): [string, Message][] => {
    const value = stored[field];
    return value === undefined || value === null ? [] : [[field, readPart(schema, value)]];
  });
  return Object.assign(save, Object.fromEntries(parts));
}

function readPart(schema: DescMessage, value: JsonValue): Message {
  if (typeof value === 'string') return fromBinary(schema, base64Decode(value));
  return fromJson(schema, value, { ignoreUnknownFields: true });
}

/**
 * Writes the local save as an object with one member for each part. Only changed parts are converted again.
 *
 * A part with fields that only newer versions of the game know is written as encoded text, because an object would lose
 * them.
 */
export class ReadableSaveWriter {
  private readonly written = new Map<number, { bytes: Uint8Array; text: string }>();

  text(save: pb.UserData, parts: PartBytes): string {
    const messages = partsOf(save);
    const members = SAVE_PARTS.flatMap(({ no, field, schema }) => {
      const message = messages.get(no);
      const bytes = parts.get(no);
      if (!message || !bytes) return [];
      const old = this.written.get(no);
      const text = old && sameBytes(old.bytes, bytes) ? old.text : partText(schema, message, bytes);
      this.written.set(no, { bytes, text });
      return [`"${field}":${text}`];
    });
    return `{${members.join(',')}}`;
  }
}

function partText(schema: DescMessage, message: Message, bytes: Uint8Array): string {
  return JSON.stringify(holdsUnknown(message) ? base64Encode(bytes) : toJson(schema, message));
}

function holdsUnknown(value: unknown): boolean {
  if (typeof value !== 'object' || value === null || value instanceof Uint8Array) return false;
  if (Array.isArray(value)) return value.some(holdsUnknown);
  const { $unknown, ...fields } = value as Record<string, unknown>;
  return (Array.isArray($unknown) && $unknown.length > 0) || Object.values(fields).some(holdsUnknown);
}
