import { PageStart, type StartFiles } from './PageStart';

/* The first program of index.html. It must run in every browser. tools/pageProgram.ts adds it to the page. */

declare const START_FILES: StartFiles;

window.pageStart = new PageStart(START_FILES);
