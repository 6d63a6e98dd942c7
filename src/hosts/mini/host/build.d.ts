/* Constants and modules that tools/mini/build.ts adds to a build. */

/** The runtime's global object, such as `wx` or `qg`. */
declare const RUNTIME: import('../MiniGame').MiniGame & import('../QuickGame').QuickGame;
declare const RUNTIME_PLATFORM: string;
declare const SERVER: string;
declare const START_PICTURE: string;
/** The build record and both lists of bundles, by file name. */
declare const BUILD_TEXTS: Readonly<Record<string, string>>;

/** The file `everything.ts` in the runtime's folder. */
declare module 'virtual:runtime' {}

/** The file in the folder `machines` that adapts the runtime. */
declare module 'virtual:machine' {
  export function openMachine(runtime: object): import('./Machine').Machine;
}
