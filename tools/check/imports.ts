import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, normalize } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = join(dirname(fileURLToPath(import.meta.url)), '../..');

const MAPS: readonly [string, string][] = [
  ['#schema/', 'schema/'],
  ['#server/', 'server/'],
  ['#tools/', 'tools/'],
  ['#content/', 'content/'],
  ['#', 'src/'],
];

export interface Import {
  readonly target: string;
  readonly typeOnly: boolean;
  /** True for `import()`, which loads the file when the game needs it. */
  readonly later: boolean;
}

export interface SourceFile {
  readonly text: string;
  readonly imports: readonly Import[];
}

/** Returns the TypeScript files in these folders by their paths, without tests and the folders called "testing". */
export function sourceFiles(...folders: readonly string[]): ReadonlyMap<string, SourceFile> {
  return new Map(
    folders
      .flatMap(filesIn)
      .filter(isSource)
      .map((path) => {
        const text = readFileSync(join(root, path), 'utf8');
        return [path, { text, imports: importsOf(path, text) }];
      }),
  );
}

const isSource = (path: string): boolean => /(?<!\.test)\.ts$/.test(path) && !path.includes('/testing/');

/** Returns the paths of all files in a folder and in its subfolders. */
export function filesIn(folder: string): string[] {
  return readdirSync(join(root, folder), { withFileTypes: true }).flatMap((entry) => {
    const path = `${folder}/${entry.name}`;
    return entry.isDirectory() ? filesIn(path) : path;
  });
}

/** Returns the imports of project files in `text`, the content of `file`. */
export function importsOf(file: string, text: string): Import[] {
  const found: Import[] = [];
  const add = (from: string | undefined, typeOnly: boolean, later: boolean): void => {
    const target = resolve(file, from ?? '');
    if (target) found.push({ target, typeOnly, later });
  };
  for (const [, type, names, from] of text.matchAll(
    /^(?:import|export)\s+(type\s+)?(?:([\w*{}\s,$]+?)\s+from\s+)?'([^']+)'/gm,
  )) {
    const onlyTypes =
      Boolean(names?.startsWith('{')) &&
      (names ?? '')
        .replace(/[{}]/g, '')
        .split(',')
        .every((name) => !name.trim() || /^type\s/.test(name.trim()));
    add(from, Boolean(type) || onlyTypes, false);
  }
  for (const [, from] of text.matchAll(/\bimport\('([^']+)'\)/g)) add(from, false, true);
  return found;
}

function resolve(file: string, from: string): string | undefined {
  if (from.startsWith('.')) {
    const path = normalize(join(dirname(file), from));
    return path.endsWith('.ts') ? path : `${path}.ts`;
  }
  const map = MAPS.find(([prefix]) => from.startsWith(prefix));
  return map && `${map[1]}${from.slice(map[0].length)}.ts`;
}
