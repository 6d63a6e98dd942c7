import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { filesIn, importsOf, sourceFiles } from './check/imports';

/*
 * Writes the code that loads the game's classes. The game finds classes by their names, so other files don't have to
 * import them.
 * - A folder with a feature.ts is loaded when the player needs the feature.
 * - Most windows (an `XView` with an `XViewController`) are loaded when they are opened for the first time.
 * - The other classes are loaded at the start.
 */
const root = join(dirname(fileURLToPath(import.meta.url)), '..');
const CLASS = /^@(?:component|registerClass|manager|controller|viewController)\(/m;
/** Finds the folder of a view's prefab, unless it depends on data. */
const PREFAB_FOLDER = /viewPrefabDirectory\(\): string \{\s*return '([^']+)';/;
/** Finds it in the header of the class, such as `extends BaseView<'folder/x_view'>`. */
const HEADER_FOLDER = /^export class \w+View\s+extends \w+<\s*'([^']+)\/\w+'/m;
const HOOK = /^(?:saveModel|activityRecord|deliverInOwnWay|register[A-Z]\w*|[\w.]+\.attach)\b/m;
/**
 * Folder with components for prefabs. Components that nothing uses are not loaded. They stay, because other programs and
 * people know them by name.
 */
const WIDGETS = 'framework/widgets/';
/** These folders import their classes themselves. */
const EXCLUDED_FOLDERS = ['game', 'launcher', 'hosts'];

/**
 * Windows that are loaded at the start, not when they are opened. The windows in `LOGIN_FOLDERS` are loaded at the
 * start, too.
 */
const FIRST_WINDOWS = [
  'AnimationView',
  'BuildRoomView',
  'CommonView',
  'MainView',
  'NpcDialogView',
  'RoomView',
  'ScreenTouchView',
  'StatusBarView',
  'TabView',
  'TutorialView',
  'UnclaimedItemListView',
];
const LOGIN_FOLDERS = ['net/', 'platform/'];

const FEATURE = 'feature.ts';

const all = readdirSync(join(root, 'src'), { recursive: true, encoding: 'utf8' })
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => /(?<!\.test)\.ts$/.test(file) && !EXCLUDED_FOLDERS.includes(file.split('/')[0] ?? ''))
  // These files contain test helpers and bots, and are no part of the game.
  .filter((file) => !file.includes('/testing/') && basename(file) !== 'play.ts')
  .sort();
const textOf = (file: string) => readFileSync(join(root, 'src', file), 'utf8');
/** Names of the files that code or prefabs import. */
const importedNames = new Set(
  [...all.map(textOf), ...[...sourceFiles('content').values()].map(({ text }) => text)].flatMap((text) =>
    [...text.matchAll(/ from '.*\/(\w+)';$/gm)].map(([, name]) => name),
  ),
);
const files = all.filter((file) => {
  if (file.startsWith(WIDGETS) && !importedNames.has(basename(file, '.ts'))) return false;
  const text = textOf(file);
  return CLASS.test(text) || HOOK.test(text);
});

/** Folders of all features. Sorted, so that a feature inside of another one comes after it. */
const features = all
  .filter((file) => basename(file) === FEATURE)
  .map((file) => dirname(file))
  .sort();
/** Returns the innermost feature folder that contains the file. */
const featureOf = (file: string) => features.findLast((folder) => file.startsWith(`${folder}/`));

const names = new Set(files.map((file) => basename(file, '.ts')));
const isFirst = (file: string) =>
  FIRST_WINDOWS.includes(basename(file, '.ts')) || LOGIN_FOLDERS.some((folder) => file.startsWith(folder));
const isScreen = (file: string) =>
  file.endsWith('View.ts') &&
  names.has(`${basename(file, '.ts')}Controller`) &&
  !isFirst(file) &&
  !HOOK.test(textOf(file));

const imported = (file: string) => `'#${file.slice(0, -3)}'`;

/** Returns the code that tells the game in which folders the views of these files have their prefabs. */
function foldersOf(own: readonly string[]): string {
  const lines = own.flatMap((file) => {
    const text = file.endsWith('View.ts') ? textOf(file) : '';
    const folder = PREFAB_FOLDER.exec(text)?.[1] ?? HEADER_FOLDER.exec(text)?.[1];
    return folder ? [`  ${basename(file, '.ts')}: '${folder}',\n`] : [];
  });
  return lines.length ? `\nregisterPrefabFolders({\n${lines.join('')}});\n` : '';
}

const FOLDERS_IMPORT = `import { registerPrefabFolders } from '#framework/views/prefabFolders';\n`;

/** Returns the code of a module that imports these files. Most windows are imported later, when they are opened. */
function moduleOf(own: readonly string[]): string {
  const screens = own.filter(isScreen);
  const later = screens.map((file) => `  ${basename(file, '.ts')}: () => import(${imported(file)}),\n`);
  const folders = foldersOf(own);
  return [
    ...(screens.length ? [`import { registerLazyClasses } from '#framework/classes/registry';\n`] : []),
    ...(folders ? [FOLDERS_IMPORT] : []),
    ...own.filter((file) => !screens.includes(file)).map((file) => `import ${imported(file)};\n`),
    ...(screens.length ? [`\nregisterLazyClasses({\n${later.join('')}});\n`] : []),
    folders,
  ].join('');
}

const GENERATED = 'src/game/generated';
/** The text of each generated file, by its path in `GENERATED`. */
const modules = new Map<string, string>();

/** Files that the content build writes. They may not exist yet when this program runs. */
const CONTENT_CODE = /^framework\/generated\//;
const IMPORT = /^(?:import (?!type)|\}).* from '#([\w/]+)';$/gm;
/**
 * Files that belong to no feature, but are imported by one. They are loaded at the start, because the bundler would
 * otherwise create many small downloads. Files that only events import are left out.
 */
const shared = new Set(
  all
    .filter((file) => featureOf(file) && !file.startsWith('events/'))
    .flatMap((file) => [...textOf(file).matchAll(IMPORT)].map(([, path]) => `${path}.ts`))
    .filter((file) => (all.includes(file) || CONTENT_CODE.test(file)) && !featureOf(file) && !isScreen(file)),
);

// For tests, which don't load the other modules.
modules.set('prefabFolders.ts', `${FOLDERS_IMPORT}${foldersOf(files)}`);
modules.set('classes.ts', moduleOf(files.filter((file) => !featureOf(file))));
modules.set(
  'shared.ts',
  [...shared]
    .sort()
    .map((file) => `import ${imported(file)};\n`)
    .join(''),
);
const moduleFile = (folder: string) => `features/${folder}.ts`;
for (const folder of features)
  modules.set(moduleFile(folder), moduleOf(files.filter((file) => featureOf(file) === folder)));
const writtenFiles = [...sourceFiles('src')].filter(([path]) => !path.startsWith(`${GENERATED}/`));
/**
 * Finds the names of managers and controllers in code. Leaves out searches such as `getController('...')`, because they
 * don't prove that the class exists.
 */
const MEMBER_NAME = /(?<!\bget\w+\()'([A-Z]\w*(?:Controller|Manager))'/g;
const ROSTERS = 'src/framework/classes/rosters.ts';
const listedNames = textOf(ROSTERS.slice('src/'.length));
const laterNames = new Set(
  writtenFiles
    .flatMap(([path, { text }]) => (path === ROSTERS ? [] : [...text.matchAll(MEMBER_NAME)].map(([, name]) => name)))
    .filter((name) => !listedNames.includes(`'${name}'`))
    .sort(),
);

/** Managers and controllers. Other files find them by name, so they need the types of these classes. */
const FOUND_BY_NAME =
  /^@(?:registerClass|manager|controller|viewController)\(.*\)\nexport class (\w+(Controller|Manager))\b/gm;
/** Matches types that are written by hand, such as an interface with the few members that other files use. */
const OWN_TYPE = /declare module '#framework\/classes\/(?:Controllers|Managers)' \{[^}]+\}/g;
const typesByHand = all.flatMap((file) => textOf(file).match(OWN_TYPE) ?? []).join();
const foundByName = all.flatMap((file) =>
  [...textOf(file).matchAll(FOUND_BY_NAME)]
    .map(([, name = '', kind]) => ({ file, name, kind }))
    .filter(({ name }) => !typesByHand.includes(` ${name}: `)),
);
const typesOf = (kind: string): string => {
  const own = foundByName.filter((each) => each.kind === kind).map(({ name }) => `    ${name}: ${name};\n`);
  return `\ndeclare module '#framework/classes/${kind}s' {\n  interface ${kind}s {\n${own.join('')}  }\n}\n`;
};
modules.set(
  'types.ts',
  [
    ...foundByName.map(({ file, name }) => `import type { ${name} } from ${imported(file)};\n`),
    typesOf('Controller'),
    typesOf('Manager'),
  ].join(''),
);

const identifierOf = (folder: string) => folder.replace(/\W+(\w)/g, (_, letter: string) => letter.toUpperCase());
modules.set(
  'features.ts',
  [
    `import type { LaterFeature } from '../LaterFeature';\n`,
    ...features.map((folder) => `import { feature as ${identifierOf(folder)} } from '#${folder}/feature';\n`),
    `\nexport const features: readonly LaterFeature[] = [\n`,
    ...features.map(
      (folder) =>
        `  { name: '${folder}', feature: ${identifierOf(folder)}, load: () => import('./features/${folder}') },\n`,
    ),
    `];\n`,
    `\n/** Names of managers and controllers that are in no list of rosters.ts. */\nexport const laterNames: readonly string[] = [\n`,
    ...[...laterNames].map((name) => `  '${name}',\n`),
    `];\n`,
  ].join(''),
);

/**
 * If at least this many features use a file that is not loaded at the start, it becomes part of one shared download.
 * This avoids many small downloads.
 */
const MIN_FEATURES = 9;
const sources = new Map(writtenFiles);
for (const [name, text] of modules) {
  const path = `${GENERATED}/${name}`;
  sources.set(path, { text, imports: importsOf(path, text) });
}
const withImports = (...paths: readonly string[]): ReadonlySet<string> => {
  const reached = new Set(paths);
  for (const path of reached) {
    for (const { target, typeOnly, later } of sources.get(path)?.imports ?? [])
      if (!typeOnly && !later) reached.add(target);
  }
  return reached;
};
const isForEverybody = (folder: string) => /concerns: everybody/.test(textOf(`${folder}/${FEATURE}`));
const moduleOfFeature = (folder: string) => `${GENERATED}/${moduleFile(folder)}`;
const loadedAtStart = withImports(
  'src/hosts/web/main.ts',
  'src/launcher/launch.ts',
  ...features.filter(isForEverybody).map(moduleOfFeature),
);
const uses = new Map(features.map((folder) => [folder, withImports(moduleOfFeature(folder))]));
const sharedFiles = [...sources.keys()].filter(
  (path) => !loadedAtStart.has(path) && [...uses.values()].filter((used) => used.has(path)).length >= MIN_FEATURES,
);
modules.set('features/kit.ts', sharedFiles.map((path) => `import ${imported(path.slice('src/'.length))};\n`).join(''));
for (const [folder, used] of uses) {
  if (!sharedFiles.some((path) => used.has(path))) continue;
  const file = moduleFile(folder);
  modules.set(file, `import '#game/generated/features/kit';\n${modules.get(file)}`);
}

// Changes only files whose text has changed, because a running page or test may be reading the rest.
const changes = [...modules].filter(([name, text]) => {
  const path = join(root, GENERATED, name);
  if (existsSync(path) && readFileSync(path, 'utf8') === text) return false;
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, text);
  return true;
});
for (const path of filesIn(GENERATED)) {
  if (!modules.has(path.slice(GENERATED.length + 1))) rmSync(join(root, path));
}
if (changes.length) {
  console.log(
    `Classes: ${files.length} files register something. ${features.length} features and ${files.filter(isScreen).length} windows are loaded later.`,
  );
}
