import { type PartField, partNumber, partSchema } from '#data/models/saveParts';
import { SaveNotes } from '#data/parts/SaveNotes';
import { decode } from '#schema/codec';
import type { UserData } from '#schema/pb';
import type { SaveParts } from './saveParts';

export type PartMessage<Field extends PartField> = NonNullable<UserData[Field]>;

/** Decodes a part of a save. It is empty if it was never written. Use `SaveChange` to change a part. */
export const readPart = <Field extends PartField>(parts: SaveParts, field: Field): PartMessage<Field> =>
  decode(partSchema(field), parts.get(partNumber(field)) ?? new Uint8Array()) as PartMessage<Field>;

/** The notes of the game in a save. The server never changes them. */
export const notesIn = (parts: SaveParts): SaveNotes =>
  SaveNotes.read(readPart(parts, 'resourceData').orderData?.sendId ?? []);
