import type { Size } from '#engine/math';

export const BoardSize: Size = { width: 7, height: 9 };
export const MiniBoardSize: Size = { width: 5, height: 5 };
export const YXBoardSize: Size = { width: 4, height: 4 };

/** Default distance between two cells. */
export const BoardGridMargin = 1;
/** Distance between the edge of the board and its outer cells. */
export const BoardGridPadding = 15;
