/**
 * Types for `Entry.getStatic('...')`, which returns a class, not an instance. A class adds itself: `declare module
 * './Statics' { interface Statics { RedDotManager: typeof RedDotManager } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: features add to it
export interface Statics {}
