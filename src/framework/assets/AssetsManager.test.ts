/*
 * Checks how the manager turns asset paths into bundles, loads them with their dependencies,
 * counts their users and frees them again. Before each test, a headless host with in-memory files
 * is booted, the lookup of bundle infos is replaced by the table `NEEDS`, and the release loop is
 * started. Tests load and release assets, then move the engine's time forward by hand, because
 * unused bundles disappear only while the engine steps. The requested addresses show what was
 * downloaded, and how often.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import type { BundleIndex } from '#engine/assets/formats';
import { engine } from '#engine/Engine';
import { HeadlessAssets } from '#hosts/headless/HeadlessAssets';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { Entry } from '../Entry';
import { connectHost, resetPorts } from '../host/ports';
import { TimerManager } from '../time/TimerManager';
import { AssetBundleInfoChecker } from './AssetBundleInfoChecker';
import { AssetsManager } from './AssetsManager';
import { BundleInfo } from './BundleInfo';

/** The bundles of this test, with the bundles that they depend on. */
const NEEDS: Record<string, string[]> = {
  gameassets_common5: [],
  gameassets_views_task3: ['gameassets_common5'],
  gameassets_views_board2: ['gameassets_views_task3', 'gameassets_common5'],
  gameassets_shop: ['gameassets_common5'],
  gameassets_broken: ['gameassets_nowhere'],
  gameassets_gone: [],
};
/**
 * Folder paths as the game writes them. The bundle name joins the folders with "_" and drops the
 * "-" characters: "gameassets/-views/task-3" becomes "gameassets_views_task3".
 */
const COMMON = 'gameassets/common-5';
const TASK = 'gameassets/-views/task-3';
const BOARD = 'gameassets/-views/board-2';
const SHOP = 'gameassets/shop';

let assets: AssetsManager;
let files: Record<string, string>;
let source: HeadlessAssets;
/** If true, a missing file exists when it is requested a second time. */
let healing: boolean;
/**
 * Waits for a timer, so that promise callbacks that are already due have run before the next
 * check.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));
const asked = (part: string) => source.requestedUrls.filter((url) => url.includes(part)).length;
/**
 * Returns names in the order of `NEEDS`, not in the order of loading. Expected lists have to use
 * that order.
 */
const loaded = () => Object.keys(NEEDS).filter((name) => assets.hasAssetBundle(name));
const releaseRound = () => {
  // Moves the engine forward by 40 × 0.25 = 10 seconds.
  for (let frame = 0; frame < 40; frame++) engine.step(0.25);
};

/**
 * Every bundle lists the same three texts. "lost" is in the index but gets no file, so loading it
 * fails later than loading a name that is not listed.
 */
const indexOf = (name: string): BundleIndex => ({
  format: 1,
  name,
  assets: {
    text: { a: { file: 'a.txt', size: 1 }, b: { file: 'b.txt', size: 1 }, lost: { file: 'lost.txt', size: 5 } },
  },
});

beforeEach(() => {
  files = {};
  for (const name of Object.keys(NEEDS)) {
    // "_1" is the version that the replaced lookup returns for each bundle. "gameassets_gone" is
    // known there, but has no index file.
    if (name !== 'gameassets_gone') files[`${name}_1/index.json`] = JSON.stringify(indexOf(name));
    files[`${name}_1/a.txt`] = 'a';
    files[`${name}_1/b.txt`] = 'b';
  }
  healing = false;
  source = new HeadlessAssets((url) => {
    const file = files[url];
    // Adds the file but still returns undefined for this request, so only the next request finds
    // it.
    if (healing && file === undefined) files[url] = 'found';
    return file;
  });
  const host = new HeadlessHost(true);
  host.assets = source;
  engine.boot(host);
  resetPorts();
  connectHost(host);
  // The tests need no build record and no lists this way. A name that is not in `NEEDS` is an
  // unknown bundle.
  vi.spyOn(AssetBundleInfoChecker, 'assetBundleInfoForName').mockImplementation((name) =>
    NEEDS[name] ? new BundleInfo(`${name}|1|${JSON.stringify(NEEDS[name])}`) : undefined,
  );
  const entry = new Entry();
  entry.addManager(TimerManager).setupTimer();
  assets = entry.addManager(AssetsManager);
  assets.startReleaseLoop();
});

// A path needs a known top folder, a bundle folder and a rest inside the bundle. "remote/reward"
// has no rest, "remote//reward" has an empty folder, and "Remote" differs in case, so all three
// give empty strings.
test.each([
  ['gameassets/-views/task-3/spine/JLGF-dingdandaojishi', 'gameassets_views_task3', 'spine/JLGF-dingdandaojishi'],
  ['remote/-activity/entrybuttons-j/spine/PiggyBankIcon', 'remote_activity_entrybuttonsj', 'spine/PiggyBankIcon'],
  ['i18n/zh/label/i18n_zh', 'i18n_zh', 'label/i18n_zh'],
  ['remote/-story/any', 'remote_story_', 'any'],
  ['remote/reward', '', ''],
  ['remote//reward', '', ''],
  ['Remote/reward/a', '', ''],
  ['', '', ''],
])('splits "%s" into bundle "%s" and path "%s"', (path, name, inside) => {
  expect(assets.bundleNameFromPath(path)).toBe(name);
  expect(assets.assetPathInsideBundle(path)).toBe(inside);
});

test('keeps a bundle and its dependencies while an asset is in use', async () => {
  // Loads the same asset twice at once. Each load counts, so the asset needs two releases.
  await Promise.all([assets.loadTextAsync(`${BOARD}/a`), assets.loadTextAsync(`${BOARD}/a`)]);
  expect(loaded()).toEqual(['gameassets_common5', 'gameassets_views_task3', 'gameassets_views_board2']);
  expect(asked('gameassets_common5_1/index.json')).toBe(1);
  assets.releaseAsset(`${BOARD}/a`, 'text');
  releaseRound();
  expect(loaded()).toHaveLength(3);
  assets.releaseAsset(`${BOARD}/a`, 'text');
  releaseRound();
  expect(assets.hasAssetBundle('gameassets_views_board2')).toBe(false);
  // Dependencies stay while a bundle that needs them is loaded. They can only go after the board,
  // so further rounds are needed.
  releaseRound();
  releaseRound();
  expect(loaded()).toEqual([]);
});

test('downloads a shared dependency once, and counts all its users', async () => {
  await Promise.all([
    assets.preloadAssetBundle(SHOP),
    assets.loadTextAsync(`${TASK}/a`),
    assets.loadTextAsync(`${SHOP}/a`),
    assets.loadTextAsync(`${COMMON}/a`),
  ]);
  expect(asked('gameassets_common5_1/index.json')).toBe(1);
  assets.releaseAsset(`${COMMON}/a`, 'text');
  assets.releaseAsset(`${TASK}/a`, 'text');
  for (let round = 0; round < 3; round++) releaseRound();
  // The task bundle is gone and the common asset was released, but the shop still counts as a user
  // of the common bundle.
  expect(loaded()).toEqual(['gameassets_common5', 'gameassets_shop']);
  assets.releaseAsset(`${SHOP}/a`, 'text');
  for (let round = 0; round < 3; round++) releaseRound();
  expect(loaded()).toEqual([]);
});

test('counts no user for a preloaded bundle', async () => {
  await assets.preloadAssetBundle(SHOP);
  // The shop itself does not count as loaded after a preload, but the bundle that it depends on
  // does.
  expect(loaded()).toEqual(['gameassets_common5']);
  await assets.loadTextAsync(`${SHOP}/a`);
  // The preload has already downloaded the index, and the real load does not request it again.
  expect(asked('gameassets_shop_1/index.json')).toBe(1);
  await expect(assets.preloadAssetBundle('shop')).rejects.toThrow('Bundle path: shop is invalid.');
  await expect(assets.preloadAssetBundle('remote/none')).rejects.toThrow('BundleInfo for remote_none not found.');
});

test('loads assets of a loaded bundle first if only one bundle may load at a time', async () => {
  // Even a limit of 0 lets one bundle load at a time, otherwise the shop would never finish.
  assets.setMaxBundleLoadCount(0);
  const order: string[] = [];
  for (const path of [`${COMMON}/a`, `${SHOP}/a`, `${COMMON}/b`]) {
    assets.loadText(path, (ok) => order.push(`${path} ${ok}`));
  }
  await vi.waitFor(() => expect(order).toHaveLength(3));
  // The second common asset overtakes the shop, although it was requested later, because its
  // bundle needs no further loading.
  expect(order).toEqual([`${COMMON}/a true`, `${COMMON}/b true`, `${SHOP}/a true`]);
});

// The failures occur at different stages: no bundle in the path, an unknown bundle, an unknown
// dependency, a missing index, and an asset that the index does not list.
test.each([
  ['gameassets/a', 'Asset path is not valid: gameassets/a'],
  ['gameassets/nowhere/a', 'BundleInfo for gameassets_nowhere not found.'],
  ['gameassets/broken/a', 'BundleInfo for gameassets_nowhere not found.'],
  ['gameassets/gone/a', 'There is no file "gameassets_gone_1/index.json".'],
  [`${COMMON}/none`, 'none'],
])('rejects "%s"', async (path, message) => {
  await expect(assets.loadTextAsync(path)).rejects.toThrow(message);
  // A failed request must leave no user behind, otherwise its bundle would stay loaded.
  releaseRound();
  expect(loaded()).toEqual([]);
  // The next request still works.
  await expect(assets.loadTextAsync(`${SHOP}/a`)).resolves.toMatchObject({ text: 'a' });
});

test('loads a listed asset once more after a failure, and keeps a bundle that is in use', async () => {
  const shown = await assets.loadTextAsync(`${SHOP}/a`);
  await expect(assets.loadTextAsync(`${SHOP}/lost`)).rejects.toThrow('lost.txt');
  expect(asked('gameassets_shop_1/lost.txt')).toBe(2);
  expect(shown.isValid).toBe(true);
  // The repeated attempt requested only the file. The bundle was not loaded anew, because `shown`
  // is still in use.
  expect(asked('gameassets_shop_1/index.json')).toBe(1);

  healing = true;
  await expect(assets.loadTextAsync(`${TASK}/lost`)).resolves.toMatchObject({ text: 'found' });
  // Nothing else uses the task bundle, so here the repetition loads the bundle again as well, and
  // its index is requested twice.
  expect(asked('gameassets_views_task3_1/index.json')).toBe(2);
});

test('loads other files of a bundle while one does not respond', async () => {
  // Bound before the spy is installed. Otherwise the replacement would call itself for the other
  // files.
  const text = source.text.bind(source);
  vi.spyOn(source, 'text').mockImplementation((url) => (url.endsWith('a.txt') ? new Promise(() => {}) : text(url)));
  void assets.loadTextAsync(`${BOARD}/a`);
  expect((await assets.loadTextAsync(`${BOARD}/b`)).text).toBe('b');
});

test('continues after a callback has thrown', async () => {
  assets.loadText(`${COMMON}/a`, () => {
    throw new Error('the view has gone');
  });
  await expect(assets.loadTextAsync(`${SHOP}/a`)).resolves.toMatchObject({ text: 'a' });
  await expect(assets.loadTextAsync(`${COMMON}/a`)).resolves.toMatchObject({ text: 'a' });
});

test('shares a remote picture, and frees it after the last release', async () => {
  const url = 'https://faces/anna.png';
  files[url] = 'png';
  const [first, second] = await Promise.all([
    assets.loadRemoteSpriteFrameAsync(url),
    assets.loadRemoteSpriteFrameAsync(url),
  ]);
  expect(second).toBe(first);
  assets.releaseRemoteSpriteFrame(url);
  await settle();
  expect(first.isValid).toBe(true);
  assets.releaseRemoteSpriteFrame(url);
  // One release more than there were loads. It must do no harm.
  assets.releaseRemoteSpriteFrame(url);
  await settle();
  expect(first.isValid).toBe(false);
  await expect(assets.loadRemoteSpriteFrameAsync('anna.png')).rejects.toBeInstanceOf(AssetNotFoundError);
});

test('deletes files of old bundles one by one', () => {
  // The current version of each known bundle is 1, so "gameassets_shop_0" is old, and
  // "gameassets_closed" is unknown. The last file belongs to no known bundle and has to stay.
  const kept = new Map([
    ['1', 'gameassets_shop_0'],
    ['2', 'gameassets_shop_1'],
    ['3', 'gameassets_closed_1'],
    ['4', undefined],
  ]);
  const downloads = {
    files: () => [...kept].map(([path, bundle]) => ({ path, bundle })),
    remove: (path: string) => void kept.delete(path),
  };
  connectHost(engine.host, { downloads });
  assets.deleteObsoleteBundleCachesSoftly();
  // A single step deletes only the first obsolete file. The other one follows in later steps.
  engine.step(0.1);
  expect([...kept.keys()]).toEqual(['2', '3', '4']);
  releaseRound();
  expect([...kept.keys()]).toEqual(['2', '4']);
  // This test loads no bundle. The downloaded file of the current version is enough for the answer
  // true.
  expect(assets.isAssetBundleLoaded(`${SHOP}/a`)).toBe(true);
  assets.deleteBundle('gameassets_shop');
  expect([...kept.keys()]).toEqual(['4']);
});
