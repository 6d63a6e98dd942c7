import type { Piece } from '#content/art/roomIcons';
import type { Recipe } from '../skeleton';

type Levels = readonly (readonly Piece[])[];
export function roomObject(levels: Levels, works?: readonly number[]): Recipe;
export function levelFrames(
  levels: Levels,
): readonly (readonly [left: number, bottom: number, right: number, top: number])[];
