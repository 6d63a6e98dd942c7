/*
 * Runs the import checks on one parsed set of files and collects their errors in `problems`. The
 * layer and feature checks read only src and schema. The search for references to deletable events
 * reads src and content, and the search for circles also covers server, content and tools. All
 * errors are printed together at the end, and a single one makes the exit code 1.
 */
import { dirname } from 'node:path';
import { findOutsideReferences } from './deletableEvents';
import { sourceFiles } from './imports';

/**
 * Checks the imports of the code:
 * - A file must not import from a higher layer. The lowest layer is the first one in the list.
 * - Code that is loaded at each start must not import a feature, except its feature.ts.
 * - Imports must not form a circle.
 *
 * Imports of types and `import()` are allowed in the last two cases.
 */
const LAYERS: readonly (readonly string[])[] = [
  ['src/engine'],
  ['src/framework'],
  ['schema', 'src/config', 'src/data', 'src/net', 'src/platform'],
  ['src/common'],
  ['src/board'],
  ['src/tasks'],
  ['src/shell', 'src/guide', 'src/rooms'],
  ['src/activity'],
  [
    'src/store',
    'src/pass',
    'src/rank',
    'src/league',
    'src/cards',
    'src/social',
    'src/story',
    'src/collection',
    'src/wardrobe',
  ],
  ['src/events'],
  ['src/launcher', 'src/game'],
  ['src/hosts'],
];

/**
 * Returns -1 for files in no layer. They may import from any layer, and importing them is never an
 * error here.
 */
const layerOf = (file: string): number =>
  LAYERS.findIndex((folders) => folders.some((folder) => file.startsWith(`${folder}/`)));

const files = sourceFiles('src', 'schema');
const problems: string[] = [];
for (const [file, { imports }] of files) {
  const ownLayer = layerOf(file);
  for (const { target } of imports) {
    if (ownLayer >= 0 && layerOf(target) > ownLayer) problems.push(`${file} imports ${target} from a higher layer.`);
  }
}

/**
 * The slash at the end is needed, because layerOf compares with the folder name plus a slash. The
 * results are 8 and 9, and layers in this range contain the features.
 */
const [firstFeatures, lastFeatures] = [layerOf('src/store/'), layerOf('src/events/')];
/**
 * Climbs from the file to the nearest folder with a feature.ts, so src/events/a/b/c.ts belongs to
 * src/events/a if only that folder has one. Returns undefined outside the feature layers. Without
 * any feature.ts, an event file gets its own folder, and other files get '', which is reported
 * below.
 */
const featureOf = (file: string): string | undefined => {
  if (layerOf(file) < firstFeatures || layerOf(file) > lastFeatures) return undefined;
  for (let folder = dirname(file); folder !== 'src'; folder = dirname(folder)) {
    if (files.has(`${folder}/feature.ts`)) return folder;
  }
  return layerOf(file) === lastFeatures ? dirname(file) : '';
};
for (const [file, { imports }] of files) {
  const ownLayer = featureOf(file);
  if (ownLayer === '') problems.push(`${file}: none of its folders has a feature.ts, which says when it is loaded.`);
  // Code inside a feature may import other features, because it isn't loaded at the start. Its
  // feature.ts is, so that file is checked like the code outside of features.
  if (ownLayer && !file.endsWith('/feature.ts')) continue;
  for (const { target, typeOnly, later } of imports) {
    if (typeOnly || later || !featureOf(target) || target.endsWith('/feature.ts')) continue;
    if (!file.startsWith('src/game/generated/features/'))
      problems.push(`${file} imports ${target}, so this feature would be loaded at each start.`);
  }
}

problems.push(...findOutsideReferences(sourceFiles('src', 'content')));

const everything = new Map([...files, ...sourceFiles('server', 'content', 'tools')]);
const done = new Set<string>();
const path: string[] = [];
function follow(file: string): void {
  const start = path.indexOf(file);
  if (start >= 0) {
    problems.push(`Imports form a circle: ${[...path.slice(start), file].join(' -> ')}`);
    return;
  }
  if (done.has(file)) return;
  path.push(file);
  for (const { target, typeOnly, later } of everything.get(file)?.imports ?? []) {
    // An `import()` runs later, so it can't close a circle while the files load.
    if (!typeOnly && !later && everything.has(target)) follow(target);
  }
  path.pop();
  done.add(file);
}
for (const file of everything.keys()) follow(file);

for (const problem of problems) console.error(problem);
console.log(`layers: ${everything.size} files, ${problems.length} problems`);
process.exitCode = problems.length ? 1 : 0;
