/** Kinds of butterflies and balloons. Both events use the same numbers. */
export enum MarkKind {
  Normal = 1,
  Frenzy = 2,
  /** Has a countdown: a coloured butterfly or a naughty balloon. */
  Special = 3,
}
