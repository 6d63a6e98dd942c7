import { join } from 'node:path';
import type { Plugin } from 'vite';
import { OUT, ROOT } from './build';
import { watchContent } from './watch';

/** Vite plugin for development: builds changed content, and reloads the page. */
export function liveContent(): Plugin {
  const record = join(OUT, 'assets', 'bundle_build.txt');
  return {
    name: 'live-content',
    apply: 'serve',
    configureServer({ watcher, ws, httpServer }) {
      const stop = watchContent([join(ROOT, 'content'), join(ROOT, 'src')]);
      httpServer?.once('close', stop);
      watcher.add(record);
      watcher.on('change', (file) => {
        if (file === record) ws.send({ type: 'full-reload' });
      });
    },
  };
}
