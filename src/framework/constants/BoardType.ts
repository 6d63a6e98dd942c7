/** The boards on which items merge. The save contains these numbers, so don't change them. */
export enum BoardType {
  NONE = 0,
  MAIN = 1,
  CUP = 2,
  CHEF = 3,
  /** The small board of `MidAutumnController`. */
  AUTUMN = 4,
  /** The small board of the dumpling event. */
  YUANXIAO = 5,
}
