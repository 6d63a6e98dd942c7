import type { Piece } from '#content/art/roomIcons';

type Levels = readonly (readonly Piece[])[];
export function levelFrames(
  levels: Levels,
): readonly (readonly [left: number, bottom: number, right: number, top: number])[];
