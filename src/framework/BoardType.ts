/** The merge boards; the save keeps them by these numbers. */
export enum BoardType {
  NONE = 0,
  MAIN = 1,
  CUP = 2,
  CHEF = 3,
  /** The mid-autumn mini board. */
  AUTUMN = 4,
  /** The dumpling mini board. */
  YUANXIAO = 5,
}
