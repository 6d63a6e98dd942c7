/**
 * Types for `Entry.getStatic('...')`, which finds classes that are used without an instance. Each class adds itself:
 * `declare module '#framework/Statics' { interface Statics { RedDotManager: typeof RedDotManager } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: features add to it
export interface Statics {}
