/** From which rows of the table a card is drawn; the second kind is the better one. */
export enum ScratchType {
  NONE = 0,
  NORMAL = 1,
  CARD = 2,
}

/** What a row is on its card: each has one big prize. */
export enum ScratchGroup {
  NONE = 0,
  SMALL = 1,
  MIDDLE = 2,
  BIG = 3,
}

/** How the card was opened, for the reports. */
export enum ScratchViewOpenType {
  NONE = 0,
  MAIN = 1,
  BOARD = 2,
  AUTO = 3,
}

/** Cells in a row, and rows. */
export const SIDE = 4;
export const CELLS = SIDE * SIDE;
