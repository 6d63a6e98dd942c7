import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { copyFile, cp, mkdir, readdir, readFile, rename, rm, stat, utimes, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { type Bundle, NOT_BUILT_YET } from './Bundles';
import { md5, writeIfChanged } from './Cache';

/** The build record: one line of text that `BundleBuildInfo` reads. */
export const RECORD = 'bundle_build.txt';
/** The build record for published games. Games that the tools serve have `LOCAL_ADDRESSES` in theirs. */
export const PUBLISHED_RECORD = 'published_build.txt';

/** Settings from content/build.json. They are written into `PUBLISHED_RECORD`. */
export interface BuildSettings {
  readonly platform: string;
  /** URL of the game server. */
  readonly baseUrl: string;
  readonly socketUrl: string;
  /** URL of the resource server, without a "/" at the end. */
  readonly resourceUrl: string;
  readonly channel: string;
  readonly package: string;
  readonly version: string;
}

/** Addresses on the server that the page comes from. So tests and bots can't reach a published game server. */
const LOCAL_ADDRESSES = { baseUrl: '/api', socketUrl: '/', resourceUrl: 'resources' };

const BUILT_IN: readonly (readonly [name: string, priority: number])[] = [
  ['internal', 21],
  ['main', 7],
  ['resources', 8],
];

export const CODE_BUNDLE = 'scripts';

/**
 * Returns the bundle that native apps load before the game starts. It is empty, because the app's page has the code.
 * `tag` tells apps whether new content was made for their code.
 */
export const codeBundle = (tag: string): Bundle => ({
  ...{ name: CODE_BUNDLE, tag, remote: false, needs: [], size: 0 },
  files: new Map([['index.json', Buffer.from(JSON.stringify({ format: 1, name: CODE_BUNDLE, assets: {} }))]]),
});

/** Returns the priority of a bundle: the digit at the end of a name that starts with "gameassets_", otherwise 1. */
const priorityOf = (name: string): number => Number(/^gameassets_.*?(\d)$/.exec(name)?.[1] ?? 1);

const line = (name: string, tag: string, needs: readonly string[], priority: number, remote: boolean): string =>
  [name, tag, JSON.stringify(needs), priority, remote, false].join('|');

function listOf(bundles: readonly Bundle[]): string {
  return bundles.map(({ name, tag, needs, remote }) => line(name, tag, needs, priorityOf(name), remote)).join('\n');
}

/**
 * Writes the bundles and their lists:
 * - assets/ has the build record, both bundle lists, and the local bundles
 * - resources/<platform>/<channel>/ has the same record and lists, and the remote bundles in the folder "remote"
 *
 * The name of a bundle's folder contains its tag, so browsers can cache the files forever. With `keepsOthers`, bundles
 * that are not built keep their version from the previous build.
 */
export async function writeBundles(
  built: readonly Bundle[],
  out: string,
  settings: BuildSettings,
  keepsOthers = false,
): Promise<void> {
  const previous = builtTags(out);
  const bundles = built.map((each) =>
    each.tag === NOT_BUILT_YET && keepsOthers ? { ...each, tag: previous.get(each.name) ?? NOT_BUILT_YET } : each,
  );
  const local = bundles.filter(({ remote }) => !remote);
  const listed = new Set(local.map(({ name }) => name));
  const builtIn = BUILT_IN.filter(([name]) => !listed.has(name)).map(([name, priority]) =>
    line(name, '00000', [], priority, false),
  );
  const localList = [listOf(local), ...builtIn].filter(Boolean).join('\n');
  const remoteList = listOf(bundles.filter(({ remote }) => remote));
  const [localMd5, remoteMd5] = [md5(localList), md5(remoteList)];
  const served = join(out, 'resources', settings.platform, settings.channel);

  await Promise.all([
    writeFolders(join(out, 'assets'), local, previous),
    writeFolders(
      join(served, 'remote'),
      bundles.filter(({ remote }) => remote),
      previous,
    ),
  ]);
  const lists = { [`bundle_infos_${localMd5}.txt`]: localList, [`remote_bundle_infos_${remoteMd5}.txt`]: remoteList };
  const published = join(out, PUBLISHED_RECORD);
  const time = await buildTime(published, (each) => recordOf(settings, localMd5, remoteMd5, each));
  await writeIfChanged(published, recordOf(settings, localMd5, remoteMd5, time));
  const record = recordOf({ ...settings, ...LOCAL_ADDRESSES }, localMd5, remoteMd5, time);
  for (const folder of [join(out, 'assets'), served]) {
    for (const old of await readdir(folder)) {
      if (/^(remote_)?bundle_infos_\w+\.txt$/.test(old) && !(old in lists)) await rm(join(folder, old));
    }
    for (const [name, text] of Object.entries(lists)) await writeFile(join(folder, name), text);
    await writeIfChanged(join(folder, RECORD), record);
  }
}

/** Copies the content in `out` to the new folder `target`, for a published page. Leaves out replaced bundles. */
export async function copyPublished(out: string, target: string): Promise<void> {
  const record = join(out, PUBLISHED_RECORD);
  const [platform = '', , , channel = ''] = (await readFile(record, 'utf8')).split('|');
  const served = join('resources', platform, channel);
  const bundles = new Set([...builtTags(out)].map(([name, tag]) => `${name}_${tag}`));
  await cp(join(out, 'fonts'), join(target, 'fonts'), { recursive: true });
  for (const folder of ['assets', served, join(served, 'remote')]) {
    for (const entry of await readdir(join(out, folder), { withFileTypes: true })) {
      const path = join(folder, entry.name);
      if (entry.isFile() || bundles.has(entry.name)) await cp(join(out, path), join(target, path), { recursive: true });
    }
  }
  for (const folder of ['assets', served]) await copyFile(record, join(target, folder, RECORD));
}

/** Returns the tag of each bundle in the newest build. */
export function builtTags(out: string): ReadonlyMap<string, string> {
  const folder = join(out, 'assets');
  const lists = existsSync(folder) ? readdirSync(folder).filter((file) => file.includes('bundle_infos_')) : [];
  const lines = lists.flatMap((file) => readFileSync(join(folder, file), 'utf8').split('\n'));
  return new Map(lines.map((each) => each.split('|')).map(([name = '', tag = '']) => [name, tag]));
}

/** True if all bundles were built at least once. */
export function isComplete(out: string): boolean {
  const tags = [...builtTags(out).values()];
  return tags.length > 0 && !tags.includes(NOT_BUILT_YET);
}

const recordOf = (settings: BuildSettings, localMd5: string, remoteMd5: string, time: string): string =>
  [
    settings.platform,
    settings.baseUrl,
    settings.resourceUrl,
    settings.channel,
    localMd5,
    remoteMd5,
    settings.package,
    settings.version,
    0,
    time,
    '',
    settings.socketUrl,
  ].join('|');

/** Returns the time of the build in milliseconds. If nothing else would change in the record, its time stays. */
async function buildTime(path: string, recordAt: (time: string) => string): Promise<string> {
  const previous = await readFile(path, 'utf8').catch(() => '');
  const time = previous.split('|')[9] ?? '';
  if (time && previous === recordAt(time)) return time;
  return process.env.SOURCE_DATE_EPOCH ? `${process.env.SOURCE_DATE_EPOCH}000` : `${Date.now()}`;
}

/**
 * Milliseconds after which the folder of a replaced bundle is deleted. Until then it stays, because an open page may
 * need it.
 */
const OLD_FOLDER_MS = 600_000;

/**
 * Writes the folders of new bundles, and deletes the folders of bundles that were replaced long ago. A folder appears
 * only when all its files are written. `previous` has the tags of the previous build.
 */
async function writeFolders(
  root: string,
  bundles: readonly Bundle[],
  previous: ReadonlyMap<string, string>,
): Promise<void> {
  await mkdir(root, { recursive: true });
  const made = bundles.filter(({ tag }) => tag !== NOT_BUILT_YET);
  const wanted = new Map(made.map((bundle) => [`${bundle.name}_${bundle.tag}`, bundle]));
  const replaced = new Set([...previous].map(([name, tag]) => `${name}_${tag}`));
  const present = new Set<string>();
  for (const entry of await readdir(root, { withFileTypes: true })) {
    if (!entry.isDirectory()) continue;
    const place = join(root, entry.name);
    if (wanted.has(entry.name)) present.add(entry.name);
    // Stores the time of the replacement as the folder's modification time.
    else if (replaced.has(entry.name)) await utimes(place, new Date(), new Date());
    else if (Date.now() - (await stat(place)).mtimeMs > OLD_FOLDER_MS)
      await rm(place, { recursive: true, force: true });
  }
  await Promise.all(
    [...wanted].map(async ([folder, { files }]) => {
      if (present.has(folder) || files.size === 0) return;
      const draft = join(root, `.${folder}.${process.pid}`);
      for (const [name, content] of files) {
        await mkdir(dirname(join(draft, name)), { recursive: true });
        await writeFile(join(draft, name), content);
      }
      await rename(draft, join(root, folder));
    }),
  );
}
