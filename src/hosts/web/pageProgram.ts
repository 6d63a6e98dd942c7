import { PageStart, type StartFiles } from './PageStart';

/*
 * tools/pageProgram.ts writes this program into index.html. It must also run in browsers that are too old for the game.
 */

declare const START_FILES: StartFiles;

window.pageStart = new PageStart(START_FILES);
