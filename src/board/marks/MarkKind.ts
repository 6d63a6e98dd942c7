/** Kinds of marks from merges. Butterflies and balloons use the same numbers. */
export enum MarkKind {
  Normal = 1,
  /** Appears during a frenzy, and is removed at its end. */
  Frenzy = 2,
  /** Has a countdown and gives a larger reward: a coloured butterfly or a naughty balloon. */
  Special = 3,
}
