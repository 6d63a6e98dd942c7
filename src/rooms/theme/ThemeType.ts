/** What a row of the table of themes is about. */
export enum ThemeType {
  None = 0,
  Board = 1,
  NPC = 2,
}
