/** Kinds of butterflies and balloons. Both events use the same numbers. */
export enum MarkKind {
  Normal = 1,
  /** Added to items by a frenzy, and removed when the frenzy ends. */
  Frenzy = 2,
  /** Has a countdown and gives a larger reward: a coloured butterfly or a naughty balloon. */
  Special = 3,
}
