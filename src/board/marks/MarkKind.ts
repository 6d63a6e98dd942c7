/** All marks that merges bring number their kinds alike. */
export enum MarkKind {
  Normal = 1,
  /** Given by a frenzy, which takes back what nobody has collected. */
  Frenzy = 2,
  /** It has its own time, and is worth more: a coloured butterfly, a naughty balloon. */
  Special = 3,
}
