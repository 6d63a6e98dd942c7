import type { Picture } from '#content/art/pictures';
import type { Figure } from './figures.mjs';

export interface Skeleton {
  readonly skins: readonly { readonly name: string }[];
  readonly animations: { readonly [name: string]: object };
}

export function skeleton(figure: Figure): { readonly json: Skeleton; readonly pictures: readonly Picture[] };
