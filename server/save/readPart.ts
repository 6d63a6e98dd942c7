import type { DescMessage, MessageShape } from '@bufbuild/protobuf';
import { decode } from '#schema/codec';
import type { SaveParts } from './saveParts';

/** A part of a save as it stands there; one that was never written is empty. To change it, open it in a `SaveChange`. */
export const readPart = <Desc extends DescMessage>(
  parts: SaveParts,
  number: number,
  schema: Desc,
): MessageShape<Desc> => decode(schema, parts.get(number) ?? new Uint8Array());
