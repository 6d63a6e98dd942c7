import type { Picture } from '#content/art/pictures';
import type { Piece } from '#content/art/roomIcons';

interface Thing {
  readonly spot: readonly [x: number, y: number];
  readonly levels: readonly (readonly Piece[])[];
}

export const rooms: {
  readonly [id: string]: { readonly walls: Picture; readonly objects: { readonly [name: string]: Thing } };
};
