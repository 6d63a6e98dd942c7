/** Type of a card. It selects the table rows for the rewards. `CARD` is the better type. */
export enum ScratchType {
  NONE = 0,
  NORMAL = 1,
  CARD = 2,
}

/** Group of a reward. Each card has one big prize. */
export enum ScratchGroup {
  NONE = 0,
  SMALL = 1,
  MIDDLE = 2,
  BIG = 3,
}

/** From where the page was opened. The number is used in reports. */
export enum ScratchViewOpenType {
  NONE = 0,
  MAIN = 1,
  BOARD = 2,
  AUTO = 3,
}

/** Number of rows and columns of a card. */
export const SIDE = 4;
export const CELL_COUNT = SIDE * SIDE;

/** Player level from which better cards can appear. */
export const BETTER_CARD_LEVEL = 15;
