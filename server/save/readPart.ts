import type { DescMessage, MessageShape } from '@bufbuild/protobuf';
import { decode } from '#schema/codec';
import type { SaveParts } from './saveParts';

/** Decodes a part of a save. It is empty if it was never written. Use `SaveChange` to change a part. */
export const readPart = <Desc extends DescMessage>(
  parts: SaveParts,
  number: number,
  schema: Desc,
): MessageShape<Desc> => decode(schema, parts.get(number) ?? new Uint8Array());
