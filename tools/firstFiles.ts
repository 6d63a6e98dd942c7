import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import {
  assetPlace,
  avifOf,
  type BundleIndex,
  type StoredFile,
  type StoredPage,
  splitAtlasFrame,
} from '../src/engine/assets/formats.ts';
import type { AssetRef } from '../src/engine/prefab/PrefabData.ts';
import { readBundleList } from '../src/framework/assets/BundleInfo.ts';

const CONTENT = fileURLToPath(new URL('../dist/content/', import.meta.url));

/** The first script loads these modules itself, so the browser could not know them from its imports. */
const NEXT = /\/src\/(launcher\/launch|hosts\/web\/rooms)\.ts$/;

/** What everybody needs before he can log in or right after it, the smallest first. What comes later must not keep the login waiting. */
const FIRST = [
  'gameassets/config/game_config',
  'i18n/zh/label/i18n_zh',
  'gameassets/loading/start_scene',
  'remote/-merge/init/icon_merge_items',
  'gameassets/common-5/common',
];

/** The screens that every start makes; the line is idle while the login goes back and forth. */
const SHELL = [
  'gameassets/room/room_view',
  'gameassets/-views/status/status_bar_view',
  'gameassets/-views/main/main_view',
  'gameassets/-views/main/tab_view',
  'gameassets/-views/main/animation_view',
  'gameassets/-views/screen/screen_touch_view',
  'gameassets/-views/board-2/board_view',
];

/** The lists of a newcomer's first room. They are small, and its pictures could not be asked for before them. */
const ROOM = /^remote_rooms_room1060001_(bg|spines_[a-z]+)$/;

const RECORD = 'assets/bundle_build.txt';

/** As far as an asset names files and other assets. */
interface Stored {
  readonly file: string;
  readonly pages: readonly StoredPage[];
  readonly skeleton: StoredFile;
  readonly assets: readonly AssetRef[];
}

const record = (): string => readFileSync(CONTENT + RECORD, 'utf8');

/** Where the resource server tells of its newest build. */
function newestBuild(): string {
  if (!existsSync(CONTENT + RECORD)) return '';
  const [platform, , resourceUrl, channel] = record().split('|');
  return resourceUrl ? [resourceUrl, platform, channel, 'bundle_build.txt'].filter(Boolean).join('/') : '';
}

/** A bundle in the newest build of the content. */
interface Built {
  readonly folder: string;
  readonly deps: readonly string[];
}

function builtBundles(lists: readonly string[]): Map<string, Built> {
  const [platform, , , channel] = record().split('|');
  const remote = ['resources', platform, channel, 'remote'].filter(Boolean).join('/');
  const built = new Map<string, Built>();
  for (const list of lists) {
    const root = list.includes('/remote_') ? remote : 'assets';
    for (const { name, md5FileName, deps } of readBundleList(readFileSync(CONTENT + list, 'utf8')).infos.values()) {
      built.set(name, { folder: `${root}/${md5FileName}`, deps });
    }
  }
  return built;
}

/** The addresses of what the game asks for first: of each asset the lists of its bundles, then its files. */
export function firstContent(takesAvif: boolean): { readonly first: string[]; readonly shell: string[] } {
  if (!existsSync(CONTENT + RECORD)) return { first: [], shell: [] };
  const lists = readdirSync(`${CONTENT}assets`).flatMap((file) =>
    /bundle_infos_/.test(file) ? [`assets/${file}`] : [],
  );
  const bundles = builtBundles(lists);
  const files = new Set([RECORD, ...lists]);
  const folderOf = (name: string): string => {
    const { folder = '', deps = [] } = bundles.get(name) ?? {};
    files.add(`${folder}/index.json`);
    deps.forEach(folderOf);
    return folder;
  };
  const add = (path: string): void => {
    const { bundle = '', inside = '' } = assetPlace(path) ?? {};
    const folder = folderOf(bundle);
    const { assets } = JSON.parse(readFileSync(`${CONTENT}${folder}/index.json`, 'utf8')) as BundleIndex;
    const name = splitAtlasFrame(inside)?.atlas ?? inside;
    const asset = Object.values(assets).find((kind) => name in kind)?.[name] as Partial<Stored> | undefined;
    if (!asset) throw new Error(`The start wants "${path}", which the content lacks.`);
    for (const { $asset } of asset.assets ?? []) add($asset);
    for (const { file } of [asset, asset.skeleton ?? {}]) if (file) files.add(`${folder}/${file}`);
    for (const { file, avif, late, bundle: home } of asset.pages ?? []) {
      if (!late) files.add(`${home ? folderOf(home) : folder}/${avif && takesAvif ? avifOf(file) : file}`);
    }
  };
  const [, , resourceUrl = ''] = record().split('|');
  const addresses = () => [...files].map((file) => file.replace(/^resources/, resourceUrl));
  FIRST.forEach(add);
  const first = addresses();
  SHELL.forEach(add);
  for (const name of bundles.keys()) if (ROOM.test(name)) folderOf(name);
  return { first, shell: addresses().slice(first.length) };
}

/** Milliseconds until the next script, on the slowest line that one can play on. */
const PATIENCE = 40_000;

/**
 * A phone needs seconds to start the scripts, and nothing would come meanwhile. The first one opens the graphics while
 * the others come, and the content comes while those start; any earlier each would only keep the one before it waiting.
 */
export const fetchNext = (scripts: readonly string[], first: readonly string[] = []): string => `{
  const files = ${JSON.stringify({ avif: firstContent(true), webp: firstContent(false) })};
  // A browser that does not know the word would never tell of their end: there the game fetches them by itself.
  const isKnown = document.createElement('link').relList?.supports('modulepreload');
  const scripts = isKnown ? ${JSON.stringify(scripts)} : [];
  globalThis.firstScripts = [...${JSON.stringify(first)}, ...scripts];
  // What the game asks for may have to wait behind all this. The first script comes before the others.
  globalThis.ahead = { scripts: 1 + scripts.length, heard: 0 };
  // A script that never comes tells nobody: the page offers to begin anew until it is there after all.
  let silence;
  let isTold = false;
  const offer = () => {
    isTold = true;
    tell();
  };
  const expectScript = () => {
    clearTimeout(silence);
    if (ahead.scripts) silence = setTimeout(offer, ${PATIENCE});
    else if (isTold) message.textContent = '';
  };
  globalThis.firstAnswers = new Map();
  const listen = async (asked) => {
    const reader = (await asked.answer)?.clone().body.getReader();
    while (reader && !(await reader.read()).done) ahead.heard++;
    asked.isWhole = true;
  };
  const ask = (href, { question = '', ...options } = {}) => {
    const connection = new AbortController();
    const answer = fetch(href + question, { signal: connection.signal, ...options }).then(
      (heard) => (heard.ok ? heard : undefined),
      () => undefined,
    );
    const asked = { answer, connection, isWhole: false };
    const address = new URL(href, location).href;
    firstAnswers.set(address, asked);
    // Of what breaks off halfway the game would only get that half.
    listen(asked).catch(() => firstAnswers.delete(address));
  };
  // A browser opens few connections to one host, and whoever tries again would wait for those that hang.
  globalThis.letGo = () => {
    for (const [address, { connection, isWhole }] of firstAnswers) {
      if (isWhole) continue;
      connection.abort();
      firstAnswers.delete(address);
    }
  };
  // So would a new page.
  addEventListener('beforeunload', letGo);
  // The first lines of the game ask for it, and it is small.
  ask('/fonts/fonts.json');
  // The login waits for the answer, which must not queue behind all that comes.
  const newest = ${JSON.stringify(newestBuild())};
  if (newest) ask(newest, { question: '?t=' + Date.now() });
  const scriptEnded = () => {
    ahead.scripts--;
    ahead.heard++;
    expectScript();
    const title = document.getElementById('title');
    // Where the game already stands in place of the title, it has asked by itself.
    if (ahead.scripts > 1 || !title) return;
    const { first, shell } = files[title.currentSrc.endsWith('avif') ? 'avif' : 'webp'];
    // The last script is nearly there, and would be started before anything else is heard.
    if (ahead.scripts === 1) for (const href of first) ask(href);
    // Without priorities they would keep the login waiting.
    else if ('fetchPriority' in title) for (const href of shell) ask(href, { priority: 'low' });
  };
  const scriptLost = () => {
    // Of that the game tells, and its word stays.
    isTold = false;
    scriptEnded();
  };
  expectScript();
  // The first script itself may run before the page hears that it came.
  let isHere = false;
  globalThis.firstArrived = () => {
    if (isHere) return;
    isHere = true;
    scriptEnded();
    const link = { rel: 'modulepreload', crossOrigin: '', onload: scriptEnded, onerror: scriptLost };
    for (const href of scripts) {
      document.head.append(Object.assign(document.createElement('link'), link, { href }));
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
        const entry = chunks.find(({ isEntry }) => isEntry);
        if (!entry) return [];
        const first = [entry.fileName, ...entry.imports].map((file) => `/${file}`);
        const next = chunks
          .filter(({ moduleIds }) => moduleIds.some((id) => NEXT.test(id)))
          .flatMap(({ fileName, imports }) => [fileName, ...imports].map((file) => `/${file}`));
        const scripts = [...new Set(next)].filter((file) => !first.includes(file));
        return [
          { tag: 'script', children: fetchNext(scripts, first), injectTo: 'head-prepend' },
          {
            tag: 'link',
            attrs: { rel: 'modulepreload', crossorigin: '', href: `/${entry.fileName}`, onload: 'firstArrived()' },
            // Behind the script itself Firefox would not hear that it came.
            injectTo: 'head-prepend',
          },
        ];
      },
    },
  };
}
