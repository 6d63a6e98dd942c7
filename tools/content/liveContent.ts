import { join, relative } from 'node:path';
import type { Plugin } from 'vite';
import { CODE_GENERATOR, CONTENT_BUILD, runTool } from '../runTool';
import { OUT } from './build';
import { builtTags, CODE_BUNDLE } from './catalogue';
import { RepeatedRun } from './RepeatedRun';

/**
 * Milliseconds between a change and the build. Because of this delay, an editor that saves several files at once causes
 * only one build.
 */
const DELAY_MS = 80;
const SOURCES = /^(?:content|schema|src)[/\\](?!.*(?:[/\\]generated[/\\]|\.test\.ts$))/;

/** Returns the versions of all bundles except the code's one, because Vite reloads the page itself when code changes. */
const contentVersions = (): string => JSON.stringify([...builtTags(OUT)].filter(([bundle]) => bundle !== CODE_BUNDLE));

/**
 * Vite plugin for development: updates the generated code and the content after changes, and reloads the page. `run` is
 * replaced in tests.
 */
export function liveContent(run = runTool): Plugin {
  const record = join(OUT, 'assets', 'bundle_build.txt');
  const content = new RepeatedRun(() => run(CONTENT_BUILD));
  // Does not wait for the content, because the page needs the lists of classes sooner.
  const code = new RepeatedRun(async () => {
    await run(CODE_GENERATOR);
    void content.request();
  });
  let timer: NodeJS.Timeout | undefined;
  let versions = contentVersions();
  return {
    name: 'live-content',
    apply: 'serve',
    configureServer({ config, watcher, ws }) {
      watcher.add(record);
      watcher.on('all', (_event, file) => {
        if (file === record) {
          const newVersions = contentVersions();
          if (newVersions !== versions) ws.send({ type: 'full-reload' });
          versions = newVersions;
        }
        if (!SOURCES.test(relative(config.root, file))) return;
        clearTimeout(timer);
        timer = setTimeout(() => code.request(), DELAY_MS);
      });
      void content.request();
    },
  };
}
