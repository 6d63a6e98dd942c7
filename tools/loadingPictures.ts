import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';

const CONTENT = fileURLToPath(new URL('../dist/content/', import.meta.url));
const BUNDLE = 'gameassets_loading';
/** What the page shows lies in these. */
const BUNDLES = [BUNDLE, 'resources'];

/** The folder of a bundle's files, as the newest build of the content names it. */
function folderOf(bundle: string): string {
  const record = `${CONTENT}assets/bundle_build.txt`;
  if (!existsSync(record)) return bundle;
  const list = readFileSync(`${CONTENT}assets/bundle_infos_${readFileSync(record, 'utf8').split('|')[4]}.txt`, 'utf8');
  const [, tag = ''] = new RegExp(`^${bundle}\\|(\\w+)`, 'm').exec(list) ?? [];
  return `${bundle}_${tag}`;
}

/** Where the loading screen's pictures lie on the disk. */
export const startPictures = (): string => `${CONTENT}assets/${folderOf(BUNDLE)}/`;

export const withPictures = (html: string): string =>
  BUNDLES.reduce((text, bundle) => text.replaceAll(`/assets/${bundle}/`, `/assets/${folderOf(bundle)}/`), html);

/** Lets the page show the loading screen's own pictures before any script runs: they are the same files. */
export function loadingPictures(): Plugin {
  return {
    name: 'first-picture',
    transformIndexHtml: { order: 'pre', handler: withPictures },
  };
}
