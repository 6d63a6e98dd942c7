import { spawn } from 'node:child_process';
import { watch } from 'node:fs';
import { fileURLToPath } from 'node:url';

/**
 * Milliseconds between a change and the build. Because of this delay, an editor that saves several files at once causes
 * only one build.
 */
const DELAY_MS = 80;
const BUILD = fileURLToPath(new URL('build.ts', import.meta.url));

/**
 * Builds the content now, and again after changes in the folders. Returns a function that stops watching. Each build is
 * a new process, because a process loads a module only once.
 */
export function watchContent(folders: readonly string[]): () => void {
  let running = false;
  let again = false;
  let timer: NodeJS.Timeout | undefined;

  const start = (): void => {
    if (running) {
      again = true;
      return;
    }
    running = true;
    const child = spawn(process.execPath, [...process.execArgv, BUILD], { stdio: 'inherit' });
    child.on('exit', () => {
      running = false;
      if (again) start();
      again = false;
    });
  };
  const watchers = folders.map((folder) =>
    watch(folder, { recursive: true }, (_event, file) => {
      if (!file || /(^|[/\\])generated([/\\]|$)|\.test\.ts$/.test(file)) return;
      clearTimeout(timer);
      timer = setTimeout(start, DELAY_MS);
    }),
  );
  start();
  return () => {
    clearTimeout(timer);
    for (const watcher of watchers) watcher.close();
  };
}
