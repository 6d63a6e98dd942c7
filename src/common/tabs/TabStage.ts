/** The tabs in the order of the tab bar. */
export enum TabStage {
  Cup = 0,
  Room = 1,
  Board = 2,
  Card = 3,
  Rank = 4,
}
