/**
 * The managers by name. Each adds itself, so that lower floors reach it without importing it:
 * `declare module '#framework/Managers' { interface Managers { TaskManager: TaskManager } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: managers add to it
export interface Managers {}
