/* What tools/mini/build.ts puts into a build. */

/** The object that the runtime lays into the world, by its own name there. */
declare const RUNTIME: import('../MiniGame').MiniGame & import('../QuickGame').QuickGame;
declare const RUNTIME_PLATFORM: string;
declare const SERVER: string;
declare const START_PICTURE: string;

/** The "everything.ts" of the runtime. */
declare module 'virtual:runtime' {}

/** The file of the folder "machines" that speaks to the runtime. */
declare module 'virtual:machine' {
  export function openMachine(runtime: object): import('./Machine').Machine;
}
