/** What a row in the table of themes describes. */
export enum ThemeType {
  None = 0,
  Board = 1,
  NPC = 2,
}
