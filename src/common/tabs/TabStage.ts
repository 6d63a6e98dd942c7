/** The tabs of a module, in the order of its bar. */
export enum TabStage {
  Cup = 0,
  Room = 1,
  Board = 2,
  Card = 3,
  Rank = 4,
}
