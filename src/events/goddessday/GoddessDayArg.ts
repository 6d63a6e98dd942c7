/** The rings of the wheel, from the outer one (`Normal`) to the inner one (`In`). */
export enum JackpotType {
  None = 0,
  Normal = 1,
  Middle = 2,
  In = 3,
}

/** What a field of the wheel gives. */
export enum SpecialType {
  /** The reward in the field's table row. */
  None = 0,
  /** The next spin is on the next inner ring. */
  NextCircle = 1,
  Conch = 2,
  Coral = 3,
}

export type Ring = Exclude<JackpotType, JackpotType.None>;
/** Conches and corals, which the player collects for large prizes. */
export type Treasure = SpecialType.Conch | SpecialType.Coral;
