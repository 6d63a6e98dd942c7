/**
 * The controllers by name. Each feature adds its own, so that others reach it without importing it:
 * `declare module '#framework/Controllers' { interface Controllers { StoreViewController: StoreViewController } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: features add to it
export interface Controllers {}
