import type { DescMessage, MessageShape } from '@bufbuild/protobuf';
import { SaveNotes } from '#data/parts/SaveNotes';
import { decode } from '#schema/codec';
import { UserResourceDataSchema } from '#schema/pb';
import type { SaveParts } from './saveParts';

/** Decodes a part of a save. It is empty if it was never written. Use `SaveChange` to change a part. */
export const readPart = <Desc extends DescMessage>(
  parts: SaveParts,
  number: number,
  schema: Desc,
): MessageShape<Desc> => decode(schema, parts.get(number) ?? new Uint8Array());

/** The notes of the game in a save. The server never changes them. */
export const notesIn = (parts: SaveParts): SaveNotes =>
  SaveNotes.read(readPart(parts, RESOURCE_PART, UserResourceDataSchema).orderData?.sendId ?? []);

const RESOURCE_PART = 4;
