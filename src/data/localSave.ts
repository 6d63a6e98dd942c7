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
import { type PartBytes, sameBytes } from './saveBytes';
import { partsOf, SAVE_PARTS } from './saveParts';

/** Reads the save out of a local copy: the text of its bytes, or an object with one member a part. */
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
 * Writes the readable form of the local copy, an object of parts. Only parts that have changed are written anew. A part
 * that holds fields this game does not know goes in as the text of its bytes: its object would lose them.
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
