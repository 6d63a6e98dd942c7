/** Where the next level of a line stands. */
export enum LevelUpDirection {
  NONE = 0,
  RIGHT = 1,
  DOWN = 2,
  LEFT = 3,
}
