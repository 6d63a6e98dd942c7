/**
 * Types for `Entry.getController('...')`. Each feature adds its controllers, so that others can use them without an
 * import:
 * `declare module './Controllers' { interface Controllers { StoreViewController: StoreViewController } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: features add to it
export interface Controllers {}
