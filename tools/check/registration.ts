import * as rosters from '#framework/classes/rosters';
import { sourceFiles } from './imports';
import { findUnlistedFeatures } from './unlistedFeatures';

/*
 * Checks classes and features that are found by name:
 * - each manager and controller is created
 * - files that register something are loaded
 * - the folder with the prefab of each window is known
 * - each name has only one class
 * - automatic windows, entrances and order bar cells are in the lists that decide their order
 */
const START = 'src/hosts/web/main.ts';
const BOOT = 'src/framework/boot/EntryBoot.ts';
const PREFAB_FOLDERS = 'src/game/generated/prefabFolders.ts';

interface Class {
  readonly file: string;
  readonly base: string | undefined;
  readonly isAbstract: boolean;
  /** True if the class has the decorator `@manager`, `@controller` or `@viewController`. */
  readonly isListed: boolean;
}

const files = sourceFiles('src', 'schema');
const problems: string[] = [];

const registered = new Map<string, string>();
for (const [file, { text }] of files) {
  // Hosts may have classes with the same name, because only the classes of one host are loaded.
  if (file.startsWith('src/hosts/')) continue;
  for (const [, name = ''] of text.matchAll(/\b(?:registerClass|manager|controller|viewController)\('(\w+)'\)/g)) {
    const other = registered.get(name);
    if (other) problems.push(`${file}: ${other} already has a class ${name}. Only one of them would be loaded.`);
    registered.set(name, file);
  }
}

const classes = new Map<string, Class>();
for (const [file, { text }] of files) {
  for (const [, marks = '', isAbstract, name = '', rest = ''] of text.matchAll(
    /((?:^@.*\n)*)^(?:export )?(abstract )?class (\w+)([^{]*)\{/gm,
  )) {
    classes.set(name, {
      file,
      base: /\bextends (\w+)/.exec(withoutGenerics(rest))?.[1],
      isAbstract: isAbstract !== undefined,
      isListed: /^@(?:manager|controller|viewController)\(/m.test(marks),
    });
  }
}

const created = new Set<string>(Object.values(rosters).flat());
const importedByBoot = new Set(files.get(BOOT)?.imports.map(({ target }) => target));
for (const [name, { file, isAbstract, isListed }] of classes) {
  if (isAbstract || isListed || created.has(name) || importedByBoot.has(file) || !isCreatedAtStart(name)) continue;
  problems.push(`${file}: ${name} is never created. Mark it with @manager, @controller or @viewController.`);
}

const loaded = new Set<string>();
markLoaded(START);
for (const [file, { text }] of files) {
  if (!file.startsWith('src/') || loaded.has(file) || file.startsWith('src/hosts/')) continue;
  // The game does not load these files, because they contain bots.
  if (file.endsWith('/play.ts')) continue;
  // Only tests load this file.
  if (file === PREFAB_FOLDERS) continue;
  const call = /^[\w.]+(?=\()/m.exec(text)?.[0];
  if (call)
    problems.push(`${file}: no file imports it, so its ${call}(...) never runs. An import of a type is not enough.`);
}

for (const [name, { file, isAbstract }] of classes) {
  const isWindow = name.endsWith('View') && classes.has(`${name}Controller`) && !isAbstract;
  if (isWindow && !files.get(PREFAB_FOLDERS)?.text.includes(`  ${name}: `) && !overridesFolder(name))
    problems.push(`${file}: ${name} can't open, because tools/classes.ts doesn't find the folder of its prefab.`);
}

problems.push(...(await findUnlistedFeatures(files)));

for (const problem of problems) console.error(problem);
console.log(`registration: ${classes.size} classes, ${problems.length} problems`);
process.exitCode = problems.length ? 1 : 0;

function withoutGenerics(text: string): string {
  const shorter = text.replace(/<[^<>]*>/g, '');
  return shorter === text ? text : withoutGenerics(shorter);
}

function isCreatedAtStart(name: string | undefined): boolean {
  if (name === 'BaseManager' || name === 'BaseController') return true;
  return name !== undefined && isCreatedAtStart(classes.get(name)?.base);
}

/** True if the view or one of its base classes, except `BaseView`, overrides `viewPrefabDirectory`. */
function overridesFolder(view: string | undefined): boolean {
  const { file = '', base } = classes.get(view ?? '') ?? {};
  if (!file || view === 'BaseView') return false;
  return Boolean(files.get(file)?.text.includes('override viewPrefabDirectory')) || overridesFolder(base);
}

function markLoaded(file: string): void {
  if (loaded.has(file)) return;
  loaded.add(file);
  for (const { target, typeOnly } of files.get(file)?.imports ?? []) if (!typeOnly) markLoaded(target);
}
