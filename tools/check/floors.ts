/*
 * Reads the TypeScript files under src and schema, except tests, and turns their import lines into
 * a graph of project paths. One pass over the graph compares the floor of each file with the
 * floors of its targets, then a depth-first walk looks for circles. Both add to one list of
 * problems, which is printed at the end and decides the exit code.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, normalize, relative } from 'node:path';
import { fileURLToPath } from 'node:url';

/**
 * Keeps the floors of the house: a file imports its own floor or lower ones, and no chain of imports comes back to
 * where it began. Type-only imports leave no trace in the running game and do not count for circles.
 */
const root = join(dirname(fileURLToPath(import.meta.url)), '../..');

const FLOORS: readonly (readonly string[])[] = [
  ['src/engine'],
  ['src/framework'],
  ['schema', 'src/config', 'src/data', 'src/net', 'src/platform'],
  ['src/common'],
  ['src/board'],
  ['src/tasks'],
  ['src/shell', 'src/guide', 'src/rooms'],
  ['src/activity'],
  ['src/store', 'src/pass', 'src/rank', 'src/cards', 'src/social'],
  ['src/events'],
  ['src/launcher', 'src/game'],
  ['src/hosts'],
];

/**
 * The first matching prefix wins, so the bare '#' must stay last. Placed first, it would turn
 * '#schema/pb' into src/schema/pb.ts.
 */
const MAPS: readonly [string, string][] = [
  ['#schema/', 'schema/'],
  ['#server/', 'server/'],
  ['#tools/', 'tools/'],
  ['#content/', 'content/'],
  ['#', 'src/'],
];

interface Import {
  readonly target: string;
  readonly typeOnly: boolean;
}

/**
 * Returns the index in FLOORS, so a file in src/tasks gives 5, and -1 for a file on no floor. The
 * added slash stops a room from matching a folder whose name merely begins the same way.
 */
const floorOf = (file: string): number =>
  FLOORS.findIndex((rooms) => rooms.some((room) => file.startsWith(`${room}/`)));

function files(folder: string): string[] {
  return readdirSync(join(root, folder), { withFileTypes: true }).flatMap((entry) => {
    const path = `${folder}/${entry.name}`;
    if (entry.isDirectory()) return files(path);
    return /(?<!\.test)\.ts$/.test(entry.name) && !path.includes('/testing/') ? [path] : [];
  });
}

function importsOf(file: string): Import[] {
  const text = readFileSync(join(root, file), 'utf8');
  const found: Import[] = [];
  for (const [, type, names, from] of text.matchAll(
    /^(?:import|export)\s+(type\s+)?(?:([\w*{}\s,$]+?)\s+from\s+)?'([^']+)'/gm,
  )) {
    const target = resolve(file, from ?? '');
    if (!target) continue;
    // `{ type A, type B }` counts as type-only, but one plain name among them makes it a runtime
    // import. So does an import without names.
    const onlyTypes =
      Boolean(names?.startsWith('{')) &&
      (names ?? '')
        .replace(/[{}]/g, '')
        .split(',')
        .every((name) => !name.trim() || /^type\s/.test(name.trim()));
    found.push({ target, typeOnly: Boolean(type) || onlyTypes });
  }
  return found;
}

function resolve(file: string, from: string): string | undefined {
  if (from.startsWith('.')) {
    const path = normalize(join(dirname(file), from));
    return path.endsWith('.ts') ? path : `${path}.ts`;
  }
  const map = MAPS.find(([prefix]) => from.startsWith(prefix));
  // A package name matches no prefix and gives undefined, which importsOf skips.
  return map && `${map[1]}${from.slice(map[0].length)}.ts`;
}

const graph = new Map<string, Import[]>();
for (const folder of ['src', 'schema'])
  for (const file of files(folder)) graph.set(relative('.', file), importsOf(file));

const problems: string[] = [];
for (const [file, imports] of graph) {
  const own = floorOf(file);
  for (const { target } of imports) {
    if (own >= 0 && floorOf(target) > own) problems.push(`${file} reaches up to ${target}.`);
  }
}

const done = new Set<string>();
const path: string[] = [];
function follow(file: string): void {
  // If the path is a, b, c and c imports b, start is 1 and the report reads b -> c -> b.
  const start = path.indexOf(file);
  if (start >= 0) {
    problems.push(`Imports run in a circle: ${[...path.slice(start), file].join(' -> ')}`);
    return;
  }
  if (done.has(file)) return;
  path.push(file);
  for (const { target, typeOnly } of graph.get(file) ?? []) if (!typeOnly && graph.has(target)) follow(target);
  path.pop();
  // Marked only after its imports have been followed, so later walks skip this file and don't
  // report its circles again.
  done.add(file);
}
for (const file of graph.keys()) follow(file);

for (const problem of problems) console.error(problem);
console.log(`floors: ${graph.size} files, ${problems.length} problems`);
process.exitCode = problems.length ? 1 : 0;
