import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { stampSources } from './content/unchanged.mjs';
import { CODE_GENERATOR, CONTENT_BUILD, runTool } from './runTool';

const ROOT = fileURLToPath(new URL('../', import.meta.url));

/** Vite plugin for `npm start`: if code or content has changed, builds the page again before the browser loads it. */
export function rebuildOnLoad(buildPage: () => Promise<unknown>): Plugin {
  let builtSources = stampSources(ROOT);
  let pendingUpdate: Promise<void> | undefined;

  async function update(): Promise<void> {
    const sources = stampSources(ROOT);
    if (sources === builtSources) return;
    console.log('The code or content has changed. Building the page again…');
    builtSources = sources;
    await runTool(CODE_GENERATOR);
    await runTool(CONTENT_BUILD);
    // If the new code has errors, the page stays as it was.
    await buildPage().then(
      () => console.log('The page is up to date.'),
      (error: unknown) => console.error(error instanceof Error ? error.message : error),
    );
  }

  return {
    name: 'rebuild-on-load',
    configurePreviewServer({ middlewares }) {
      middlewares.use(async (request, _answer, next) => {
        if (new URL(request.url ?? '', 'http://page').pathname === '/') {
          pendingUpdate ??= update().finally(() => (pendingUpdate = undefined));
          await pendingUpdate;
        }
        next();
      });
    },
  };
}
