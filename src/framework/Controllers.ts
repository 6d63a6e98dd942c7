/**
 * The controllers by name. Each feature adds its own, so that others reach it without importing it:
 * `declare module '#framework/Controllers' { interface Controllers { StoreViewController: StoreViewController } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: features add to it
export interface Controllers {}

/**
 * What lower floors want of controllers that live above them, or are still to be written. The class says
 * `implements AwaitedControllers['BankController']`; once it stands in `Controllers`, its own type counts everywhere.
 */
// biome-ignore lint/suspicious/noEmptyInterface: each floor adds what it wants
export interface AwaitedControllers {}

/** What a look-up by name gives: the class itself where the game has it, else what is wanted of it. */
export type ByName<Real, Awaited, Name> = Name extends keyof Real
  ? Real[Name]
  : Name extends keyof Awaited
    ? Awaited[Name]
    : never;
