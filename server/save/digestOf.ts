import { BinaryWriter, WireType } from '@bufbuild/protobuf/wire';
import { md5 } from '../sign';
import { Part } from './SaveChange';
import type { SaveParts } from './saveParts';

/** The digest by which game and server identify a save. The log of gains counts as empty. */
export function digestOf(parts: SaveParts): string {
  const writer = new BinaryWriter();
  const all = new Map(parts).set(Part.Gains, new Uint8Array());
  for (const [number, bytes] of [...all].sort(([a], [b]) => a - b))
    writer.tag(number, WireType.LengthDelimited).bytes(bytes);
  return md5(Buffer.from(writer.finish()).toString('base64'));
}
