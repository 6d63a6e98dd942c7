import { dirname } from 'node:path';
import { namedOutside } from './deletableEvents';
import { sourceFiles } from './imports';

/**
 * Keeps the floors of the house: a file imports its own floor or lower ones, and no chain of imports comes back to
 * where it began. Type-only imports leave no trace in the running game and do not count for circles.
 *
 * Above "activity" each folder is a feature that comes when its "feature.ts" says so; nothing may bring it earlier.
 * Folders of events without one hold what several events share: they come with these, and register nothing themselves.
 */
const FLOORS: readonly (readonly string[])[] = [
  ['src/engine'],
  ['src/framework'],
  ['schema', 'src/config', 'src/data', 'src/net', 'src/platform'],
  ['src/common'],
  ['src/board'],
  ['src/tasks'],
  ['src/shell', 'src/guide', 'src/rooms'],
  ['src/activity'],
  ['src/store', 'src/pass', 'src/rank', 'src/league', 'src/cards', 'src/social', 'src/story'],
  ['src/events'],
  ['src/launcher', 'src/game'],
  ['src/hosts'],
];

const floorOf = (file: string): number =>
  FLOORS.findIndex((rooms) => rooms.some((room) => file.startsWith(`${room}/`)));

const files = sourceFiles('src', 'schema');
const problems: string[] = [];
for (const [file, { imports }] of files) {
  const own = floorOf(file);
  for (const { target } of imports) {
    if (own >= 0 && floorOf(target) > own) problems.push(`${file} reaches up to ${target}.`);
  }
}

const [firstFeatures, lastFeatures] = [floorOf('src/store/'), floorOf('src/events/')];
const featureOf = (file: string): string | undefined => {
  if (floorOf(file) < firstFeatures || floorOf(file) > lastFeatures) return undefined;
  for (let folder = dirname(file); folder !== 'src'; folder = dirname(folder)) {
    if (files.has(`${folder}/feature.ts`)) return folder;
  }
  return floorOf(file) === lastFeatures ? dirname(file) : '';
};
for (const [file, { imports }] of files) {
  const own = featureOf(file);
  if (own === '') problems.push(`${file}: no folder around it has a "feature.ts", which says when it loads.`);
  if (own && !file.endsWith('/feature.ts')) continue;
  for (const { target, typeOnly, later } of imports) {
    if (typeOnly || later || !featureOf(target) || target.endsWith('/feature.ts')) continue;
    if (!file.startsWith('src/game/generated/features/')) problems.push(`${file} brings ${target} to each start.`);
  }
}

problems.push(...namedOutside(sourceFiles('src', 'content')));

const everything = new Map([...files, ...sourceFiles('server', 'content', 'tools')]);
const done = new Set<string>();
const path: string[] = [];
function follow(file: string): void {
  const start = path.indexOf(file);
  if (start >= 0) {
    problems.push(`Imports run in a circle: ${[...path.slice(start), file].join(' -> ')}`);
    return;
  }
  if (done.has(file)) return;
  path.push(file);
  for (const { target, typeOnly, later } of everything.get(file)?.imports ?? []) {
    if (!typeOnly && !later && everything.has(target)) follow(target);
  }
  path.pop();
  done.add(file);
}
for (const file of everything.keys()) follow(file);

for (const problem of problems) console.error(problem);
console.log(`floors: ${everything.size} files, ${problems.length} problems`);
process.exitCode = problems.length ? 1 : 0;
