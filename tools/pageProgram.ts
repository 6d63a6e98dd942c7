import { fileURLToPath } from 'node:url';
import { build, type Plugin, type ResolvedConfig } from 'vite';
import type { StartFiles } from '../src/hosts/web/PageStart.ts';
import { oldBrowsers } from './oldBrowsers.ts';
import { startFiles } from './startFiles.ts';

const PROGRAM = '/src/hosts/web/pageProgram.ts';
const TAG = new RegExp(`<script src="${PROGRAM}"[^>]*></script>`);

/** Older browsers than these cannot be told that they are too old. */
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

/** Before the script itself, or Firefox would not hear that it came; a listener that is added later hears of it late in Chromium. */
const preloadLink = (href: string): string =>
  `<link rel="modulepreload" crossorigin href="${href}" onload="pageStart.firstArrived()">`;

/** Puts the page's first program into the page itself: no file of its own could come as early. */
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
        const files = startFiles(bundle);
        const program = await compileProgram(files, config);
        const links = files.opening.slice(0, 1).map(preloadLink);
        return html.replace(TAG, () => `<script>${program}</script>${links}`);
      },
    },
  };
}
