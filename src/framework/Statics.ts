/**
 * Classes that are used without an instance, by name; `Entry.getStatic('RedDotManager')` finds them. Each adds itself:
 * `declare module '#framework/Statics' { interface Statics { RedDotManager: typeof RedDotManager } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: features add to it
export interface Statics {}
