// Sizes and positions that pictures share with the prefabs that show them. Prefabs import them from here and not from
// the files with drawings, because the gallery loads prefabs in the browser, and drawings are read with Node.

/** Ids of the cups, whose pictures are in cups.ts. */
export const cupIds = ['1450001', '1450002'] as const;

/** Edges of the room pictures, in the 750 x 1334 room with y down. */
export const EDGE = { left: -300, top: -223, right: 1050, bottom: 1557 };

/** Scale at which the pictures of scenery.ts are stored, because they are large and soft. */
export const SCENERY_SCALE = 0.7;
/** Width of the part of a scenery picture that is beyond the side of the screen, in units of its `box`. */
export const SIDE_OVERLAP = 12;
/** Height of the part of a scenery picture that is beyond the upper or lower edge of the screen, in units of its `box`. */
export const EDGE_OVERLAP = 7;

/**
 * Scales at which jigsaw pieces are stored: `PIECE_SCALE` for pieces with a part of the picture, `PLAIN_PIECE_SCALE`
 * for empty and for glowing slots.
 */
export const [PIECE_SCALE, PLAIN_PIECE_SCALE] = [0.75, 0.4] as const;

/** Positions of the firecrackers on their string, from top to bottom, with y up. */
export const whipPlaces: readonly (readonly [x: number, y: number])[] = Array.from({ length: 16 }, (_, i) => [
  i % 2 ? 45 : -45,
  196 - Math.floor(i / 2) * 62,
]);
