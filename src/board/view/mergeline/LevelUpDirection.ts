/** Direction of the arrow to the next level of an item line. */
export enum LevelUpDirection {
  NONE = 0,
  RIGHT = 1,
  DOWN = 2,
  LEFT = 3,
}
