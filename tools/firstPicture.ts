import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';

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

/** Where they lie on the disk. */
export const startPictures = (): string => `${CONTENT}assets/${pictureFolder()}/`;

export const withPictures = (html: string): string => html.replaceAll(`${BUNDLE}/`, `${pictureFolder()}/`);

/** Lets the page show the loading screen's own pictures before any script runs: they are the same files. */
export function firstPicture(): Plugin {
  return {
    name: 'first-picture',
    transformIndexHtml: { order: 'pre', handler: withPictures },
  };
}
