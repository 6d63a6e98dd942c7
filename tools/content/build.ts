import { readdir, readFile } from 'node:fs/promises';
import { join, parse, relative, resolve } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { ProgressLine } from '../ProgressLine';
import { type Art, buildArt } from './atlases';
import { type Bundle, Bundles } from './Bundles';
import { stages } from './buildStages';
import { Cache, writeIfChanged } from './Cache';
import { type BuildSettings, codeBundle, isComplete, writeBundles } from './catalogue';
import { buildFigures } from './figures';
import { fillLegalText } from './fillLegalText';
import { atlasFramesSource, prefabNodesSource } from './generated';
import { boardAtlas, itemAtlases } from './itemAtlases';
import { buildPrefabs } from './prefabs';
import { Rasteriser } from './Rasteriser';
import { audioPathSource, soundNames } from './soundRecipes';
import { buildSounds } from './sounds';
import { readTable } from './Tables';
import { remember, signCode, signSources } from './unchanged.mjs';
import { buildWebFonts } from './webFonts';
import { withLock } from './withLock';
import { withPlace } from './withPlace';

export const ROOT = fileURLToPath(new URL('../../', import.meta.url));
export const OUT = join(ROOT, 'dist', 'content');
const CONTENT = join(ROOT, 'content');
const CACHE = join(ROOT, '.cache', 'content');
const GENERATED = join(ROOT, 'src', 'framework', 'generated');
const KINDS: { readonly [ext: string]: 'text' | 'json' | 'bytes' } = {
  '.txt': 'text',
  '.json': 'json',
  '.bin': 'bytes',
};
const itemsPath = (group: string): string => `remote/-merge/${group}/icon_merge_items`;

export interface Built {
  readonly bundles: readonly Bundle[];
  readonly fonts: number;
  /** Number of build steps that had to run, because the cache did not have their results. */
  readonly made: number;
}

async function loadArt(): Promise<Art> {
  const [{ atlases, singles }, { bitmapFonts }, { roomIcons }, { furniture, pictures }] = await Promise.all([
    import('#content/art/atlases'),
    import('#content/art/letters'),
    import('#content/art/roomIcons'),
    import('../../content/anim/figures.mjs'),
  ]);
  const rooms = Object.entries(furniture).map(([path, objects]) => [path, { frames: roomIcons(objects) }] as const);
  const table = (name: string) => readTable(join(CONTENT, 'tables'), name);
  const { init, other } = itemAtlases(await table('mergeItems'), await table('mainboards'));
  return {
    atlases: {
      ...atlases,
      ...Object.fromEntries(rooms),
      [itemsPath('init')]: init,
      [itemsPath('other')]: other,
      [itemsPath('summer')]: boardAtlas(await table('summerItems')),
      [itemsPath('chef')]: boardAtlas(await table('chefMergeItems')),
    },
    fonts: bitmapFonts,
    singles: { ...singles, ...pictures },
  };
}

/**
 * Adds the files of content/files to the bundles. The path in this folder, without the file extension, is the path of
 * the asset.
 * A module can create several JSON files: "levels.mjs" exports all files of the folder "levels".
 */
async function buildFiles(bundles: Bundles): Promise<void> {
  const folder = join(CONTENT, 'files');
  const files = await readdir(folder, { recursive: true, withFileTypes: true });
  for (const entry of files.filter((each) => each.isFile() && !each.name.endsWith('.d.mts'))) {
    const place = join(entry.parentPath, entry.name);
    const file = await readFile(place);
    const { dir, name, ext } = parse(relative(folder, place).replaceAll('\\', '/'));
    if (ext === '.mjs') {
      await addWritten(bundles, place, `${dir}/${name}`);
      continue;
    }
    const kind = KINDS[ext];
    if (!kind) throw new Error(`${place}: files of the type "${ext}" are not supported.`);
    if (kind === 'json') await withPlace(place, () => JSON.parse(file.toString()));
    const content = kind === 'text' ? Buffer.from(await fillLegalText(file.toString())) : file;
    bundles.add(kind, `${dir}/${name}`, bundles.file(`${dir}/${name}`, name + ext, content));
  }
}

async function addWritten(bundles: Bundles, place: string, folder: string): Promise<void> {
  const { default: files } = (await withPlace(place, () => import(pathToFileURL(place).href))) as {
    readonly default: Readonly<Record<string, unknown>>;
  };
  for (const [name, json] of Object.entries(files)) {
    const path = `${folder}/${name}`;
    bundles.add('json', path, bundles.file(path, `${name}.json`, Buffer.from(JSON.stringify(json))));
  }
}

async function buildTexts(bundles: Bundles): Promise<void> {
  const path = 'i18n/zh/label/i18n_zh';
  const file = join(CONTENT, 'texts', 'zh.json');
  const texts = await withPlace(file, async () => JSON.parse(await readFile(file, 'utf8')) as unknown);
  bundles.add('json', path, bundles.file(path, 'i18n_zh.json', Buffer.from(JSON.stringify(texts))));
}

async function buildConfig(bundles: Bundles): Promise<void> {
  const path = 'gameassets/config/game_config';
  // Not imported at the top of the file, because this import fails without the code from `npm run generate`.
  const { packConfig } = await withPlace('the config tables', () => import('#tools/schema/packConfig'));
  const content = Buffer.from(packConfig([join(CONTENT, 'tables')]));
  bundles.add('bytes', path, bundles.file(path, 'game_config.bin', content));
}

/**
 * Builds all content, and the code with the names of sounds, atlas frames and prefab nodes.
 * `isWanted` returns true for bundles whose pictures, figures and sounds must be built. With `keepsOthers`, incomplete
 * bundles keep their version from the previous build.
 */
export async function build(
  isWanted?: (bundle: string) => boolean,
  cache = new Cache(CACHE),
  keepsOthers = false,
): Promise<Built> {
  const rasteriser = new Rasteriser(cache);
  const bundles = new Bundles(isWanted);
  const names = await soundNames();
  await writeIfChanged(join(GENERATED, 'AudioPath.ts'), audioPathSource(names));

  const { figures } = await import('../../content/anim/figures.mjs');
  const pictures = await loadArt();
  const [, , , , fonts] = await Promise.all([
    buildArt(pictures, bundles, cache, rasteriser),
    buildFigures(figures, bundles, cache, rasteriser),
    buildSounds(names, bundles, cache),
    Promise.all([buildFiles(bundles), buildTexts(bundles), buildConfig(bundles)]),
    buildWebFonts(CONTENT, join(ROOT, 'src'), OUT, cache),
  ]);
  const frames = Object.entries(pictures.atlases).map(
    ([path, plan]) => [path, Object.keys({ ...plan.frames, ...plan.soon, ...plan.rare }).sort()] as const,
  );
  await writeIfChanged(join(GENERATED, 'AtlasFrames.ts'), atlasFramesSource(new Map(frames)));
  const nodes = await buildPrefabs(join(CONTENT, 'prefabs'), bundles);
  await writeIfChanged(join(GENERATED, 'PrefabNodes.ts'), prefabNodesSource(nodes));

  const settings = JSON.parse(await readFile(join(CONTENT, 'build.json'), 'utf8')) as BuildSettings;
  const finished = [...bundles.finish(), codeBundle(signCode(ROOT))];
  await withLock(`${CACHE}.writing`, () => writeBundles(finished, OUT, settings, keepsOthers));
  await cache.prune();
  return { bundles: finished, fonts, made: cache.created };
}

const PROGRESS_INTERVAL_MS = 500;

const kilobytes = (bytes: number): string => `${Math.round(bytes / 1024)} KB`;

/** Shows the progress of the build in the terminal until the returned function is called. */
function showProgress(what: string, cache: Cache): () => void {
  const line = new ProgressLine();
  const show = () => line.show(cache.requests ? `${what}: ${cache.finished} of ${cache.requests}` : `${what}…`);
  const timer = setInterval(show, PROGRESS_INTERVAL_MS);
  return () => {
    clearInterval(timer);
    show();
    line.end();
  };
}

async function main(options: readonly string[]): Promise<void> {
  const start = performance.now();
  const sources = signSources(ROOT);
  const isFirst = options.includes('--begin') && !isComplete(OUT);
  const wish = options.find((each) => each.startsWith('--stage='))?.slice('--stage='.length);
  const cache = new Cache(CACHE);
  const progressText = isFirst
    ? 'Building the pictures and sounds of the first visit'
    : options.includes('--tell') && !isComplete(OUT) && 'Building all pictures and sounds (only needed once)';
  const stopProgress = progressText ? showProgress(progressText, cache) : undefined;
  const stage = isFirst ? 'first' : (wish ?? '');
  const { bundles, fonts, made } = await withLock(join(CACHE, 'lock'), () => build(stages[stage], cache, !isFirst));
  if (!stages[stage]) remember(sources, ROOT);
  stopProgress?.();
  if (options.includes('--sizes')) {
    for (const { name, size } of [...bundles].sort((a, b) => b.size - a.size))
      console.log(kilobytes(size).padStart(9), name);
  }
  const total = bundles.reduce((sum, { size }) => sum + size, fonts);
  const seconds = ((performance.now() - start) / 1000).toFixed(1);
  console.log(`Content: ${bundles.length} bundles, ${kilobytes(total)}, ${made} new results, ${seconds} s.`);
}

if (process.argv[1] && resolve(process.argv[1]) === fileURLToPath(import.meta.url)) {
  await main(process.argv.slice(2)).catch((error: unknown) => {
    console.error(error instanceof Error ? error.message : error);
    process.exitCode = 1;
  });
}
