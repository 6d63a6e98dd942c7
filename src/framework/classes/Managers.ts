/**
 * Types for `Entry.getManager('...')`. A manager that has to be found by name, without an import, adds itself: `declare
 * module './Managers' { interface Managers { TaskManager: TaskManager } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: managers add to it
export interface Managers {}
