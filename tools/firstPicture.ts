import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { HtmlTagDescriptor, Plugin } from 'vite';
import type { WebFont } from '../src/engine/assets/formats.ts';

const CONTENT = fileURLToPath(new URL('../dist/content/', import.meta.url));
const BUNDLE = 'gameassets_loading';

/** The folder of the loading screen's pictures, as the newest build of the content names it. */
function pictureFolder(): string {
  const record = `${CONTENT}assets/bundle_build.txt`;
  if (!existsSync(record)) return BUNDLE;
  const list = readFileSync(`${CONTENT}assets/bundle_infos_${readFileSync(record, 'utf8').split('|')[4]}.txt`, 'utf8');
  const [, tag = ''] = new RegExp(`^${BUNDLE}\\|(\\w+)`, 'm').exec(list) ?? [];
  return `${BUNDLE}_${tag}`;
}

export const withPictures = (html: string): string => html.replaceAll(`${BUNDLE}/`, `${pictureFolder()}/`);

/** What the game's first lines ask for anyway: it comes while they are still on their way themselves. */
const preload = (attrs: Record<string, string>): HtmlTagDescriptor => ({
  tag: 'link',
  attrs: { rel: 'preload', crossorigin: '', ...attrs },
  injectTo: 'head',
});

function fonts(): HtmlTagDescriptor[] {
  const list = `${CONTENT}fonts/fonts.json`;
  if (!existsSync(list)) return [];
  const now = (JSON.parse(readFileSync(list, 'utf8')) as readonly WebFont[]).filter(({ later }) => !later);
  return [
    preload({ as: 'fetch', href: '/fonts/fonts.json' }),
    ...now.map(({ file }) => preload({ as: 'font', type: 'font/woff2', href: `/fonts/${file}` })),
  ];
}

/** The page loads this module itself, so the browser could not know it from the first one's imports. */
const LAUNCH = /\/src\/launcher\/launch\.ts$/;

/** Lets the page show the loading screen's own pictures before any script runs: they are the same files. */
export function firstPicture(): Plugin {
  return {
    name: 'first-picture',
    transformIndexHtml: { order: 'pre', handler: withPictures },
  };
}

/** Lets the built page fetch side by side what would else come one after another. */
export function firstFiles(): Plugin {
  return {
    name: 'first-files',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(_html, { bundle = {} }) {
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk');
        const launch = chunks.find(({ facadeModuleId }) => facadeModuleId && LAUNCH.test(facadeModuleId));
        const entry = chunks.find(({ isEntry }) => isEntry);
        const scripts = launch ? [launch.fileName, ...launch.imports].filter((file) => file !== entry?.fileName) : [];
        return [...scripts.map((file) => preload({ rel: 'modulepreload', href: `/${file}` })), ...fonts()];
      },
    },
  };
}
