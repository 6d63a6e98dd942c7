import { fileURLToPath } from 'node:url';
import { build, type Plugin, type ResolvedConfig } from 'vite';
import type { StartFiles } from '../src/hosts/web/PageStart.ts';
import { oldBrowsers } from './oldBrowsers.ts';
import { startFiles } from './startFiles.ts';

const PROGRAM = '/src/hosts/web/pageProgram.ts';
const TAG = new RegExp(`<script src="${PROGRAM}"[^>]*></script>`);

/**
 * JavaScript version of the page's first program. It is lower than for the game, so that old browsers can at least show
 * a message.
 */
const OLDEST_TARGET = 'es2015';

async function compileProgram(files: StartFiles, { oxc }: ResolvedConfig): Promise<string> {
  const result = await build({
    configFile: false,
    logLevel: 'error',
    plugins: [oldBrowsers()],
    oxc,
    define: { START_FILES: JSON.stringify(files) },
    build: {
      write: false,
      target: OLDEST_TARGET,
      lib: { entry: fileURLToPath(new URL(`..${PROGRAM}`, import.meta.url)), formats: ['iife'], name: 'program' },
    },
  });
  const [first] = Array.isArray(result) ? result : [result];
  const [program] = first && 'output' in first ? first.output : [];
  if (!program) throw new Error('The program of the page is empty.');
  return program.code;
}

/**
 * Returns a link that preloads the first script. It must be in the page before that script, because Firefox would not
 * call `onload` otherwise. `onload` must be an attribute, because Chromium would call an added listener too late.
 */
const preloadLink = (href: string): string =>
  `<link rel="modulepreload" crossorigin href="${href}" onload="pageStart.firstArrived()">`;

/**
 * Vite plugin: writes the page's first program into the page itself, because a file of its own would be loaded later.
 */
export function pageProgram(): Plugin {
  let config: ResolvedConfig;
  return {
    name: 'page-program',
    configResolved(resolved) {
      config = resolved;
    },
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle }) {
        if (!TAG.test(html)) return html;
        const files = startFiles(bundle, config.publicDir);
        const program = await compileProgram(files, config);
        const links = files.opening.slice(0, 1).map(preloadLink);
        return html.replace(TAG, () => `<script>${program}</script>${links}`);
      },
    },
  };
}
