import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { assetPlace, avifOf, type BundleIndex, type StoredPage, type WebFont } from '../src/engine/assets/formats.ts';

const CONTENT = fileURLToPath(new URL('../dist/content/', import.meta.url));

/** The page loads this module itself, so the browser could not know it from the first one's imports. */
const LAUNCH = /\/src\/launcher\/launch\.ts$/;

/** What everybody needs before he can log in or right after it, the smallest first. */
const FIRST = [
  'gameassets/config/game_config',
  'i18n/zh/label/i18n_zh',
  'gameassets/loading/start',
  'remote/-merge/init/icon_merge_items',
  'gameassets/common-5/common',
];

const RECORD = 'assets/bundle_build.txt';

/** As far as an asset names files. */
interface Stored {
  readonly file: string;
  readonly pages: readonly StoredPage[];
}

/** The first text waits for them. */
function fonts(): string[] {
  const list = 'fonts/fonts.json';
  if (!existsSync(CONTENT + list)) return [];
  const all = JSON.parse(readFileSync(CONTENT + list, 'utf8')) as readonly WebFont[];
  return all.flatMap(({ file, later }) => (later ? [] : [`fonts/${file}`]));
}

const record = (): string => readFileSync(CONTENT + RECORD, 'utf8');

/** Each bundle's folder in the newest build of the content. */
function bundleFolders(lists: readonly string[]): Map<string, string> {
  const [platform, , , channel] = record().split('|');
  const remote = ['resources', platform, channel, 'remote'].filter(Boolean).join('/');
  const folders = new Map<string, string>();
  for (const list of lists) {
    const root = list.includes('/remote_') ? remote : 'assets';
    for (const line of readFileSync(CONTENT + list, 'utf8').split('\n')) {
      const [name = '', hash] = line.split('|');
      folders.set(name, `${root}/${name}_${hash}`);
    }
  }
  return folders;
}

/** The addresses of what the game asks for first. */
export function firstContent(takesAvif: boolean): string[] {
  if (!existsSync(CONTENT + RECORD)) return [];
  const lists = readdirSync(`${CONTENT}assets`).flatMap((file) =>
    /bundle_infos_/.test(file) ? [`assets/${file}`] : [],
  );
  const folders = bundleFolders(lists);
  const needed = FIRST.map((path) => {
    const { bundle = '', inside = '' } = assetPlace(path) ?? {};
    const folder = folders.get(bundle) ?? '';
    const index = `${folder}/index.json`;
    const { assets } = JSON.parse(readFileSync(CONTENT + index, 'utf8')) as BundleIndex;
    const asset = Object.values(assets).find((kind) => inside in kind)?.[inside] as Partial<Stored> | undefined;
    if (!asset) throw new Error(`The start wants "${path}", which the content lacks.`);
    const pages = (asset.pages ?? []).filter(({ late }) => !late);
    const files = pages.map(({ file, avif }) => (avif && takesAvif ? avifOf(file) : file));
    return { index, files: [...(asset.file ? [asset.file] : []), ...files].map((file) => `${folder}/${file}`) };
  });
  const files = [
    ...fonts(),
    RECORD,
    ...lists,
    ...needed.map(({ index }) => index),
    ...needed.flatMap(({ files }) => files),
  ];
  const [, , resourceUrl = ''] = record().split('|');
  return files.map((file) => file.replace(/^resources/, resourceUrl));
}

/**
 * A phone needs seconds to start the scripts, and nothing would come meanwhile. Any earlier these files would only keep
 * the scripts waiting.
 */
const fetchContent = (scripts: number): string => `{
  let coming = ${scripts};
  const files = ${JSON.stringify({ avif: firstContent(true), webp: firstContent(false) })};
  globalThis.scriptArrived = () => {
    // The last one is nearly there, and would be started before anything else is heard.
    if (--coming !== 1) return;
    const kind = document.getElementById('title').currentSrc.endsWith('avif') ? 'avif' : 'webp';
    for (const href of files[kind]) {
      const link = document.createElement('link');
      const as = href.endsWith('woff2') ? 'font' : 'fetch';
      Object.assign(link, { rel: 'preload', as, crossOrigin: '', href });
      document.head.append(link);
    }
  };
}`;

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
        if (!launch || !entry) return [];
        const scripts = [...new Set([entry.fileName, ...entry.imports, launch.fileName, ...launch.imports])];
        return [
          // The first lines ask for it, and it is small.
          {
            tag: 'link',
            attrs: { rel: 'preload', as: 'fetch', crossorigin: '', href: '/fonts/fonts.json' },
            injectTo: 'head',
          },
          { tag: 'script', children: fetchContent(scripts.length), injectTo: 'head-prepend' },
          ...scripts.map((file) => ({
            tag: 'link',
            attrs: { rel: 'modulepreload', crossorigin: '', href: `/${file}`, onload: 'scriptArrived()' },
            injectTo: 'head' as const,
          })),
        ];
      },
    },
  };
}
