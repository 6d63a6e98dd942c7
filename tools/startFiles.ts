import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Rolldown } from 'vite';
import {
  assetLocationOf,
  avifOf,
  type BundleIndex,
  type StoredFile,
  type StoredPage,
  splitAtlasFrame,
} from '../src/engine/assets/formats.ts';
import type { AssetRef } from '../src/engine/prefab/PrefabData.ts';
import { readBundleList } from '../src/framework/assets/BundleInfo.ts';
import type { StartFiles } from '../src/hosts/web/PageStart.ts';

/** Folder with the newest content build. */
const CONTENT = fileURLToPath(new URL('../dist/content/', import.meta.url));

/** The first script loads these modules by `import()`, so the browser does not find them among its static imports. */
const NEXT_MODULES = /\/src\/(launcher\/launch|hosts\/web\/rooms)\.ts$/;

/** Assets that every player needs before the login or right after it. More assets would delay the login. */
const FIRST_ASSETS = [
  'gameassets/config/game_config',
  'i18n/zh/label/i18n_zh',
  'gameassets/loading/start_scene',
  'remote/-merge/init/icon_merge_items',
  'gameassets/common-5/common',
];

/** Views of the first pages. Their files are requested after those of `FIRST_ASSETS`. */
const SHELL_ASSETS = [
  'gameassets/room/room_view',
  'gameassets/-views/status/status_bar_view',
  'gameassets/-views/main/main_view',
  'gameassets/-views/main/tab_view',
  'gameassets/-views/main/animation_view',
  'gameassets/-views/screen/screen_touch_view',
  'gameassets/-views/board-2/board_view',
];

/**
 * Bundles of a new player's first room. Their lists are loaded early, because the pictures can't be requested without
 * them.
 */
const FIRST_ROOM = /^remote_rooms_room1060001_(bg|spines_[a-z]+)$/;

const RECORD_NAME = 'bundle_build.txt';
const RECORD_FILE = `assets/${RECORD_NAME}`;

/** The parts of a stored asset that name files or other assets. */
interface Stored {
  readonly file: string;
  readonly pages: readonly StoredPage[];
  readonly skeleton: StoredFile;
  readonly assets: readonly AssetRef[];
}

const readRecord = (content: string): string => readFileSync(join(content, RECORD_FILE), 'utf8');

/** A bundle of a content build. */
interface Built {
  readonly folder: string;
  readonly deps: readonly string[];
}

function builtBundles(content: string, lists: readonly string[]): Map<string, Built> {
  const [platform, , , channel] = readRecord(content).split('|');
  const remote = ['resources', platform, channel, 'remote'].filter(Boolean).join('/');
  const built = new Map<string, Built>();
  for (const list of lists) {
    const root = list.includes('/remote_') ? remote : 'assets';
    for (const { name, md5FileName, deps } of readBundleList(
      readFileSync(join(content, list), 'utf8'),
    ).infos.values()) {
      built.set(name, { folder: `${root}/${md5FileName}`, deps });
    }
  }
  return built;
}

/**
 * Returns the URLs of the files that the game needs first. Uses the AVIF version of a picture if there is one. For each
 * asset, the lists of its bundles come before its files.
 */
export function firstContent(content = CONTENT): Pick<StartFiles, 'first' | 'shell'> {
  if (!existsSync(join(content, RECORD_FILE))) return { first: [], shell: [] };
  const lists = readdirSync(join(content, 'assets')).flatMap((file) =>
    /bundle_infos_/.test(file) ? [`assets/${file}`] : [],
  );
  const bundles = builtBundles(content, lists);
  const files = new Set(lists);
  const folderOf = (name: string): string => {
    const { folder = '', deps = [] } = bundles.get(name) ?? {};
    files.add(`${folder}/index.json`);
    deps.forEach(folderOf);
    return folder;
  };
  const add = (path: string): void => {
    const { bundle = '', inside = '' } = assetLocationOf(path) ?? {};
    const folder = folderOf(bundle);
    const { assets } = JSON.parse(readFileSync(join(content, folder, 'index.json'), 'utf8')) as BundleIndex;
    const name = splitAtlasFrame(inside)?.atlas ?? inside;
    const asset = Object.values(assets).find((kind) => name in kind)?.[name] as Partial<Stored> | undefined;
    if (!asset) throw new Error(`The start needs "${path}", but the content does not have it.`);
    for (const { $asset } of asset.assets ?? []) add($asset);
    for (const { file } of [asset, asset.skeleton ?? {}]) if (file) files.add(`${folder}/${file}`);
    for (const { file, avif, late, bundle: home } of asset.pages ?? []) {
      if (!late) files.add(`${home ? folderOf(home) : folder}/${avif ? avifOf(file) : file}`);
    }
  };
  const [, , resourceUrl = ''] = readRecord(content).split('|');
  const addresses = () => [...files].map((file) => file.replace(/^resources/, resourceUrl));
  FIRST_ASSETS.forEach(add);
  const first = addresses();
  SHELL_ASSETS.forEach(add);
  for (const name of bundles.keys()) if (FIRST_ROOM.test(name)) folderOf(name);
  return { first, shell: addresses().slice(first.length) };
}

const NO_FILES: StartFiles = { opening: [], scripts: [], texts: {}, first: [], shell: [] };

/** Returns the files that the built page requests before the game does. `content` is the folder with its content. */
export function startFiles(built: Rolldown.OutputBundle | undefined, content: string): StartFiles {
  if (!built) return NO_FILES;
  const chunks = Object.values(built).filter((file) => file.type === 'chunk');
  const withImports = ({ fileName, imports }: Rolldown.OutputChunk) => [fileName, ...imports].map((file) => `/${file}`);
  const opening = chunks.filter(({ isEntry }) => isEntry).flatMap(withImports);
  const next = chunks.filter(({ moduleIds }) => moduleIds.some((id) => NEXT_MODULES.test(id))).flatMap(withImports);
  const scripts = [...new Set(next)].filter((file) => !opening.includes(file));
  // The page contains the build record, because the server may have the record of another version.
  const texts: StartFiles['texts'] = existsSync(join(content, RECORD_FILE))
    ? { [RECORD_NAME]: readRecord(content) }
    : {};
  return { opening, scripts, texts, ...firstContent(content) };
}
