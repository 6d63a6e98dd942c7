/*
 * Builds protobuf messages from loosely typed values, and converts messages to and from bytes and
 * JSON. `make` looks up each given field in the schema and hands its value to a converter for
 * lists, messages or scalars. Nested plain objects lead back to `make`, so the same rules hold at
 * every depth. A value that cannot be converted throws an error that names the message and the
 * field.
 */
import {
  create,
  type DescField,
  type DescMessage,
  fromBinary,
  fromJson as fromProtoJson,
  isMessage,
  type JsonValue,
  type Message,
  type MessageShape,
  ScalarType,
  toBinary,
  toJson as toProtoJson,
} from '@bufbuild/protobuf';

/** Fields for `make`. Numbers may be given as texts, and texts as numbers. */
export type Loose<T> = T extends string | number
  ? string | number
  : T extends boolean | Uint8Array
    ? T
    : T extends readonly (infer Item)[]
      ? readonly Loose<Item>[]
      : T extends object
        ? { readonly [Key in keyof T]?: Loose<T[Key]> | undefined }
        : T;

/** Creates a message. Converts the values to the types of the schema. Nested messages are not copied. */
export function make<Desc extends DescMessage>(schema: Desc, fields?: Loose<MessageShape<Desc>>): MessageShape<Desc> {
  const message = create(schema);
  for (const [name, value] of Object.entries(fields ?? {})) {
    // Skipping the two $ properties allows a whole message to be given as `fields`; its unknown
    // fields are not carried over. A field given as null or undefined keeps the default that
    // `create` has set.
    if (name === '$typeName' || name === '$unknown' || value === undefined || value === null) continue;
    const field = schema.field[name];
    // A misspelled name fails here instead of being lost without a sign.
    if (!field) throw new Error(`${schema.typeName} has no field "${name}"`);
    Object.assign(message, { [name]: convertField(field, value) });
  }
  return message;
}

function convertField(field: DescField, value: unknown): unknown {
  if (field.fieldKind === 'list') {
    if (!Array.isArray(value)) throw wrong(field, 'a list', value);
    return value.map((item: unknown) =>
      field.listKind === 'message'
        ? convertMessage(field.message, item)
        : convertScalar(field, field.listKind === 'scalar' ? field.scalar : ScalarType.INT32, item),
    );
  }
  if (field.fieldKind === 'message') return convertMessage(field.message, value);
  if (field.fieldKind === 'scalar') return convertScalar(field, field.scalar, value);
  // Enum fields end up here. Their values are plain numbers at run time, so they are converted
  // like an INT32, as are enum items in a list.
  return convertScalar(field, ScalarType.INT32, value);
}

function convertMessage(schema: DescMessage, value: unknown): Message {
  // A finished message of the right type is used as it is, so a later change to it also shows in
  // the message that contains it.
  if (isMessage(value, schema)) return value;
  return make(schema, value as Loose<Message>);
}

function convertScalar(field: DescField, scalar: ScalarType, value: unknown): unknown {
  if (scalar === ScalarType.STRING) return typeof value === 'string' ? value : String(value);
  if (scalar === ScalarType.BOOL) return Boolean(value);
  if (scalar === ScalarType.BYTES) {
    if (value instanceof Uint8Array) return value;
    throw wrong(field, 'bytes', value);
  }
  const number = typeof value === 'number' ? value : Number(value);
  // Number('') is 0, so an empty text needs its own check, or it would pass as zero. '12' becomes
  // 12, while 'abc' becomes NaN and throws. Range and fractions are not checked here.
  if (value === '' || Number.isNaN(number)) throw wrong(field, 'a number', value);
  return number;
}

function wrong(field: DescField, expected: string, value: unknown): Error {
  return new Error(`${field.parent.typeName}.${field.name}: expected ${expected}, got ${typeof value}`);
}

export function encode<Desc extends DescMessage>(schema: Desc, message: MessageShape<Desc>): Uint8Array<ArrayBuffer> {
  return toBinary(schema, message);
}

export function decode<Desc extends DescMessage>(schema: Desc, bytes: Uint8Array): MessageShape<Desc> {
  return fromBinary(schema, bytes);
}

/** Returns the reason why the message cannot be encoded. undefined if it can. */
export function verify<Desc extends DescMessage>(schema: Desc, message: MessageShape<Desc>): string | undefined {
  // Encodes the message only to see whether that throws, and drops the bytes. For example, `make`
  // accepts 1.5 for an int32 field, but the encoder refuses it, and its error text is returned.
  if (!isMessage(message, schema)) return `expected ${schema.typeName}`;
  try {
    toBinary(schema, message);
    return undefined;
  } catch (error) {
    return error instanceof Error ? error.message : String(error);
  }
}

/** Converts a message to JSON. Unknown fields are lost, so store saves as bytes. */
export function toJson<Desc extends DescMessage>(schema: Desc, message: MessageShape<Desc>): JsonValue {
  return toProtoJson(schema, message);
}

/**
 * Fields that the schema doesn't know are skipped. Without this option, the library would throw on
 * them.
 */
export function fromJson<Desc extends DescMessage>(schema: Desc, json: JsonValue): MessageShape<Desc> {
  return fromProtoJson(schema, json, { ignoreUnknownFields: true });
}
