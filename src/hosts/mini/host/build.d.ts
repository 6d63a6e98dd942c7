/* What tools/mini/build.ts puts into a build. */

/** The object that the runtime lays into the world, by its own name there. */
declare const RUNTIME: import('./Machine').Machine & import('../MiniGame').MiniGame & import('../QuickGame').QuickGame;
declare const RUNTIME_PLATFORM: string;
declare const SERVER: string;
declare const START_PICTURE: string;

/** The "everything.ts" of the runtime. */
declare module 'virtual:runtime' {}
