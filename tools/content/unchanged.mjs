// Checks if anything has changed since the last complete build of the content. If not, no build is needed.
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';

/**
 * Files and folders that influence the content. `src` is included, because the fonts must contain the letters of its
 * texts. The files of the server contain odds that players can read.
 */
const SOURCE_PATHS = [
  'content',
  'schema',
  'server/cards/luck.ts',
  'server/raffle/Raffles.ts',
  'server/raffle/ticketsPerWinner.ts',
  'src',
  'tools',
  'package-lock.json',
];
/** Files and folders that influence how the game uses its content. */
const CODE_PATHS = ['schema', 'src', 'package-lock.json'];
/** Generated files without code that runs: they contain only types, which change with the content. */
const TYPE_FILES = /(AtlasFrames|PrefabNodes)\.ts$/;
const BUILT_PATHS = ['dist/content', 'src/framework/generated'];
const RECORD_FILE = '.cache/content.json';

function filesBelow(root, places, counts = () => true) {
  return places
    .flatMap((place) => {
      if (!existsSync(join(root, place))) return [];
      if (!statSync(join(root, place)).isDirectory()) return [place];
      const entries = readdirSync(join(root, place), { recursive: true, withFileTypes: true });
      return entries.filter((each) => each.isFile()).map((each) => relative(root, join(each.parentPath, each.name)));
    })
    .filter(counts)
    .sort();
}

function hashFiles(files, describe) {
  const hash = createHash('sha1');
  for (const file of files) hash.update(`${file}\n`).update(describe(file));
  return hash.digest('hex');
}

const sourceFiles = (root) =>
  filesBelow(root, SOURCE_PATHS, (file) => !/[/\\]generated[/\\]|\.(test\.ts|md)$/.test(file));

/** Returns a hash of the source files of a build. */
export function signSources(root) {
  return hashFiles(sourceFiles(root), (file) => readFileSync(join(root, file)));
}

/** Returns a short hash of the game's code. Content from a build with the same hash fits this code. */
export function signCode(root) {
  const files = filesBelow(root, CODE_PATHS, (file) => !/\.(test\.ts|md)$/.test(file) && !TYPE_FILES.test(file));
  return hashFiles(files, (file) => readFileSync(join(root, file))).slice(0, 10);
}

function stampFiles(root, files) {
  return hashFiles(files, (file) => {
    const { size, mtimeMs } = statSync(join(root, file));
    return `${size} ${mtimeMs}`;
  });
}

/**
 * Like `signSources`, but faster, because it reads only the sizes and times of the files. So the result also changes if a
 * file is saved without a change.
 */
export const stampSources = (root) => stampFiles(root, sourceFiles(root));

const signOutput = (root) => stampFiles(root, filesBelow(root, BUILT_PATHS));

const recordOf = (sources, root) => JSON.stringify({ sources, made: signOutput(root) });

/**
 * Stores that the content is up to date. Call this after a complete build, with the hash of the sources from before the
 * build.
 */
export function remember(sources, root) {
  // If the sources have changed during the build, the content may be out of date.
  if (signSources(root) !== sources) return;
  const file = join(root, RECORD_FILE);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, recordOf(sources, root));
}

export function isUnchanged(sources, root) {
  const file = join(root, RECORD_FILE);
  return existsSync(file) && readFileSync(file, 'utf8') === recordOf(sources, root);
}
