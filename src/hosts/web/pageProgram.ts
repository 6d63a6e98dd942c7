import { PageStart, type StartFiles } from './PageStart';

/* What index.html runs before anything else has come, in whatever browser: tools/pageProgram.ts puts it there. */

declare const START_FILES: StartFiles;

window.pageStart = new PageStart(START_FILES);
