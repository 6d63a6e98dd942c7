/**
 * Types for `Entry.getManager('...')`. Each manager adds itself, so that lower layers can use it without an import:
 * `declare module '#framework/Managers' { interface Managers { TaskManager: TaskManager } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: managers add to it
export interface Managers {}
