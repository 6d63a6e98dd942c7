import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';

const CONTENT = fileURLToPath(new URL('../dist/content/', import.meta.url));
const BUNDLE = 'gameassets_loading';
/** The pictures in index.html are in these bundles. */
const BUNDLES = [BUNDLE, 'resources'];

/** Returns the folder of a bundle in the newest content build. */
function folderOf(bundle: string): string {
  const record = `${CONTENT}assets/bundle_build.txt`;
  if (!existsSync(record)) return bundle;
  const list = readFileSync(`${CONTENT}assets/bundle_infos_${readFileSync(record, 'utf8').split('|')[4]}.txt`, 'utf8');
  const [, tag = ''] = new RegExp(`^${bundle}\\|(\\w+)`, 'm').exec(list) ?? [];
  return `${bundle}_${tag}`;
}

/** Returns the folder with pictures of the loading screen. */
export const startPictures = (): string => `${CONTENT}assets/${folderOf(BUNDLE)}/`;

export const withPictures = (html: string): string =>
  BUNDLES.reduce((text, bundle) => text.replaceAll(`/assets/${bundle}/`, `/assets/${folderOf(bundle)}/`), html);

/** Vite plugin: lets index.html load the pictures of the loading screen from the newest content build. */
export function loadingPictures(): Plugin {
  return {
    name: 'loading-pictures',
    transformIndexHtml: { order: 'pre', handler: withPictures },
  };
}
