/** Kind of a row in the table of themes: a theme for the board, or a character who can be a customer. */
export enum ThemeType {
  None = 0,
  Board = 1,
  NPC = 2,
}
