/**
 * The controllers by name. Each feature adds its own, so that others reach it without importing it:
 * `declare module '#framework/Controllers' { interface Controllers { StoreViewController: StoreViewController } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: features add to it
export interface Controllers {}

/**
 * What is wanted of controllers that are still to be written, in the `awaited.ts` of the lowest floor that asks for them.
 * Once a class stands in `Controllers`, its own type counts everywhere, and its entry here goes.
 */
// biome-ignore lint/suspicious/noEmptyInterface: each floor adds what it wants
export interface AwaitedControllers {}

/** What a look-up by name gives: the class itself where the game has it, else what is wanted of it. */
export type ByName<Real, Awaited, Name> = Name extends keyof Real
  ? Real[Name]
  : Name extends keyof Awaited
    ? Awaited[Name]
    : never;
