/** The rings of the wheel. */
export enum JackpotType {
  None = 0,
  Normal = 1,
  Middle = 2,
  In = 3,
}

/** What a field of the wheel does for whoever wins it. */
export enum SpecialType {
  /** It pays its reward. */
  None = 0,
  /** The next spin is on the ring further in. */
  NextCircle = 1,
  Conch = 2,
  Coral = 3,
}

export type Ring = Exclude<JackpotType, JackpotType.None>;
/** What adds up to a large prize. */
export type Treasure = SpecialType.Conch | SpecialType.Coral;
