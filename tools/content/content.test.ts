import { existsSync } from 'node:fs';
import { mkdir, mkdtemp, readdir, readFile, rm, stat, utimes, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { drawing, emoji, rect } from '#content/art/pictures';
import { type BundleIndex, bundleLocationOf } from '#engine/assets/formats';
import { type Art, buildArt } from './atlases';
import { Bundles, NOT_BUILT_YET } from './Bundles';
import { Cache } from './Cache';
import { builtTags, codeBundle, copyPublished, isComplete, writeBundles } from './catalogue';
import { itemAtlases } from './itemAtlases';
import { buildPrefabs } from './prefabs';
import { Rasteriser } from './Rasteriser';
import { readTable } from './Tables';

const COMMON = 'gameassets/common-5/common';
const square = (colour: string) => drawing(colour, [0, 0, 20, 10], rect(4, 2, 8, 6, 0, colour, ''));
const settings = {
  platform: 'web',
  baseUrl: 'https://game.example/api',
  socketUrl: 'wss://game.example',
  resourceUrl: 'https://files.example/resources',
  channel: '',
  package: 'kiosk',
  version: '1.0.0',
};

let folder = '';
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'content-'));
});
afterEach(() => rm(folder, { recursive: true }));

/** Builds a few assets, and the prefabs of the folder fixtures/`prefabs`. */
async function buildSmall(cacheName: string, colour = 'red', prefabs = 'good', isWanted?: (bundle: string) => boolean) {
  const cache = new Cache(join(folder, cacheName));
  const bundles = new Bundles(isWanted);
  const art: Art = {
    atlases: {
      [COMMON]: { frames: { red: square(colour), same: square(colour) } },
      'remote/-views/shop/icons': { on: COMMON, frames: { blue: square('blue') } },
    },
    fonts: {},
    singles: { 'remote/reward/coin': emoji('1fa99', 20) },
  };
  await buildArt(art, bundles, cache, new Rasteriser(cache));
  bundles.add(
    'json',
    'i18n/zh/label/i18n_zh',
    bundles.file('i18n/zh/label/i18n_zh', 'i18n_zh.json', Buffer.from('{}')),
  );
  const nodes = await buildPrefabs(fileURLToPath(new URL(`fixtures/${prefabs}`, import.meta.url)), bundles);
  return { cache, nodes, built: bundles.finish() };
}
const tags = (built: Awaited<ReturnType<typeof buildSmall>>['built']) =>
  Object.fromEntries(built.map(({ name, tag }) => [name, tag]));

describe('the content build', () => {
  it('creates the same files from the same input, and uses its cache', async () => {
    const first = await buildSmall('one');
    const elsewhere = await buildSmall('two');
    const again = await buildSmall('one');
    expect(tags(elsewhere.built)).toEqual(tags(first.built));
    expect(tags(again.built)).toEqual(tags(first.built));
    expect(first.cache.created).toBeGreaterThan(0);
    expect(again.cache.created).toBe(0);

    const changed = await buildSmall('one', 'green');
    const [before, after] = [tags(first.built), tags(changed.built)];
    expect(after.gameassets_common5).not.toBe(before.gameassets_common5);
    expect(after.remote_reward).toBe(before.remote_reward);
  });

  it('writes placeholders for bundles that are not built yet, and replaces them in a complete build', async () => {
    const out = join(folder, 'out');
    const first = await buildSmall('one', 'red', 'good', (bundle) => bundle !== 'remote_reward');
    expect(tags(first.built)).toMatchObject({ remote_reward: NOT_BUILT_YET });
    await writeBundles(first.built, out, settings);
    expect([isComplete(out), builtTags(out).get('gameassets_common5')]).toEqual([
      false,
      tags(first.built).gameassets_common5,
    ]);

    const whole = await buildSmall('one');
    expect(tags(whole.built)).toEqual({ ...tags(first.built), remote_reward: tags(whole.built).remote_reward });
    await writeBundles(whole.built, out, settings);
    expect([isComplete(out), builtTags(out).get('remote_reward')]).toEqual([true, tags(whole.built).remote_reward]);
  });

  it('names files so that ad blockers load them', () => {
    const path = 'remote/shop/Advertisement';
    expect(new Bundles().file(path, 'Advertisement.json', Buffer.from('{}')).file).toBe('video.json');
  });

  it('keeps earlier bundles if it builds a single one', async () => {
    const out = join(folder, 'out');
    const build = (...wanted: readonly string[]) =>
      buildSmall('one', 'red', 'good', (bundle) => wanted.includes(bundle));
    await writeBundles((await build('gameassets_common5', 'remote_views_shop')).built, out, settings);
    expect(isComplete(out)).toBe(false);
    await writeBundles((await build('remote_reward')).built, out, settings, true);
    const whole = tags((await buildSmall('one')).built);
    expect(Object.fromEntries(builtTags(out))).toMatchObject(whole);
  });

  it('deletes the folder of a replaced bundle, but only at a build at least ten minutes later', async () => {
    const out = join(folder, 'out');
    const { built } = await buildSmall('one');
    const place = join(out, 'assets', `gameassets_common5_${tags(built).gameassets_common5}`);
    const lastHour = new Date(Date.now() - 3_600_000);
    await writeBundles(built, out, settings);
    await utimes(place, lastHour, lastHour);
    const changed = await buildSmall('one', 'green');
    for (let builds = 0; builds < 2; builds++) {
      await writeBundles(changed.built, out, settings);
      expect(existsSync(place)).toBe(true);
    }
    await utimes(place, lastHour, lastHour);
    await writeBundles(changed.built, out, settings);
    expect(existsSync(place)).toBe(false);
  });

  it('copies only the newest bundles for a published page, with the addresses of the publisher', async () => {
    const [out, page] = [join(folder, 'out'), join(folder, 'page')];
    const [first, second] = [await buildSmall('one'), await buildSmall('one', 'green')];
    await writeBundles(first.built, out, settings);
    await writeBundles(second.built, out, settings);
    await mkdir(join(out, 'fonts'));
    await copyPublished(out, page);
    expect(await readdir(join(page, 'assets'))).toEqual(
      (await readdir(join(out, 'assets'))).filter((name) => !name.endsWith(`${tags(first.built).gameassets_common5}`)),
    );
    for (const place of ['assets', 'resources/web']) {
      const [local, published] = await Promise.all(
        [out, page].map((root) => readFile(join(root, place, 'bundle_build.txt'), 'utf8')),
      );
      expect(local).not.toContain('example');
      for (const address of [settings.baseUrl, settings.socketUrl, settings.resourceUrl])
        expect(published?.split('|')).toContain(address);
    }
  });

  it('stores equal pictures once, without empty edges, and lets other bundles use their page', async () => {
    const { built, nodes } = await buildSmall('one');
    const index = (name: string): BundleIndex =>
      JSON.parse(
        built
          .find((each) => each.name === name)
          ?.files.get('index.json')
          ?.toString() ?? '',
      );
    const common = index('gameassets_common5').assets.spriteAtlas?.common;
    expect(common?.frames.red).toEqual(common?.frames.same);
    expect(common?.frames.red).toMatchObject({ trim: [8, 4, 40, 20] });
    const [left = 0, top = 0, width = 0, height = 0] = common?.frames.red?.rect ?? [];
    const page = built.find(({ name }) => name === 'gameassets_common5')?.files.get('common.webp');
    const cut = await sharp(page).extract({ left, top, width, height }).png().toBuffer();
    const { channels } = await sharp(cut).stats();
    expect([width, height, ...channels.map(({ min }) => Math.round(min / 51))]).toEqual([16, 12, 5, 0, 0, 5]);
    const icons = index('remote_views_shop').assets.spriteAtlas?.icons;
    expect(icons?.pages).toMatchObject([{ bundle: 'gameassets_common5', file: 'common.webp', resolution: 2 }]);
    expect(built.find(({ name }) => name === 'remote_views_shop')?.needs).toEqual(['gameassets_common5']);
    expect(nodes.get('gameassets/kiosk/sign')).toEqual(['sign']);
  });

  it('writes the record, both lists and the folders that they name', async () => {
    const built = [...(await buildSmall('one')).built, codeBundle('c0de')];
    const out = join(folder, 'out');
    await writeBundles(built, out, settings);
    const record = await readFile(join(out, 'assets/bundle_build.txt'), 'utf8');
    const fields = record.split('|');
    const [localMd5, remoteMd5] = fields.slice(4, 6);
    expect(fields).toEqual([
      'web',
      '/api',
      'resources',
      '',
      localMd5,
      remoteMd5,
      'kiosk',
      '1.0.0',
      '0',
      fields[9],
      '',
      '/',
    ]);
    expect(Number(fields[9])).toBeGreaterThan(0);

    const local = (await readFile(join(out, `assets/bundle_infos_${localMd5}.txt`), 'utf8')).split('\n');
    const tag = tags(built).gameassets_common5;
    expect(local).toContain(`gameassets_common5|${tag}|[]|5|false|false`);
    expect(local).toContain('scripts|c0de|[]|1|false|false');
    expect(local.map((line) => line.split('|')[0])).toEqual(expect.arrayContaining(['internal', 'main', 'resources']));
    expect(await readdir(join(out, 'assets', `gameassets_common5_${tag}`))).toEqual(['common.webp', 'index.json']);
    expect(await readdir(join(out, 'assets/scripts_c0de'))).toEqual(['index.json']);

    const remote = await readFile(join(out, `resources/web/remote_bundle_infos_${remoteMd5}.txt`), 'utf8');
    expect(remote.split('\n')).toContain(
      `remote_views_shop|${tags(built).remote_views_shop}|["gameassets_common5"]|1|true|false`,
    );
    for (const line of remote.split('\n')) {
      const [name, version] = line.split('|');
      expect(await readdir(join(out, 'resources/web/remote', `${name}_${version}`))).toContain('index.json');
    }

    const recordFile = join(out, 'assets/bundle_build.txt');
    await utimes(recordFile, 1, 1);
    await writeBundles(built, out, settings);
    expect(await readFile(recordFile, 'utf8')).toBe(record);
    // The page reloads after each write.
    expect((await stat(recordFile)).mtimeMs).toBe(1000);
  });
});

it.each([
  ['gameassets/-views/task-3/spine/JLGF-clock', 'gameassets_views_task3', 'spine/JLGF-clock'],
  ['gameassets/common-5/common', 'gameassets_common5', 'common'],
  ['remote/-activity/entrybuttons-j/spine/Pig', 'remote_activity_entrybuttonsj', 'spine/Pig'],
  ['i18n/zh/label/i18n_zh', 'i18n_zh', 'label/i18n_zh'],
  ['remote/-story/any', 'remote_story_', 'any'],
  ['remote/reward', undefined, undefined],
  ['remote//reward', undefined, undefined],
  ['elsewhere/reward/box', undefined, undefined],
])('the bundle of "%s" is %s', (path, name, inside) => {
  expect(bundleLocationOf(path)?.name).toBe(name);
  expect(bundleLocationOf(path)?.inside).toBe(inside);
});

describe('names the wrong input in its error', () => {
  const table = async (text: string) => {
    await writeFile(join(folder, 'mergeItems.tsv'), text);
    return itemAtlases(await readTable(folder, 'mergeItems'), { file: 'mainboards.tsv', rows: [] });
  };
  const head = 'id\ticonRes\townchain\tlv\tisCreator\n';
  const bundles = (...links: [string, string][]) => {
    const ring = new Bundles();
    for (const [path, other] of links) ring.addDependency(path, other);
    ring.finish();
  };

  it.each<[string, () => unknown, RegExp]>([
    ['a short row', () => table(`${head}10001\titem_a_1f33e\n`), /mergeItems\.tsv, line 2, id "10001": 2 cells for 5/],
    [
      'two rows with the same id',
      () => table(`${head}1\titem_a_1f33e\t1\t1\t0\n1\titem_a_1f33e\t1\t1\t0\n`),
      /line 3, id "1".*another row/,
    ],
    ['a wrong name of a picture', () => table(`${head}10001\t1f33e\t1\t1\t0\n`), /id "10001": the iconRes.*"1f33e"/],
    ['a missing emoji', () => new Rasteriser(new Cache(folder)).render(emoji('nope', 10)), /picture "nope-10".*"nope"/],
    [
      'a path without a bundle',
      async () => bundles(['remote/box', 'remote/reward/box']),
      /"remote\/box" is in no bundle/,
    ],
    [
      'bundles that need each other',
      async () => bundles(['remote/a/x', 'remote/b/x'], ['remote/b/x', 'remote/a/x']),
      /remote_a -> remote_b -> remote_a/,
    ],
    [
      'a missing picture',
      () => buildSmall('one', 'red', 'lost-picture'),
      /sign\.ts: there is no spriteFrame "gameassets\/kiosk\/cloud/,
    ],
    ['a missing frame', () => buildSmall('one', 'red', 'lost-frame'), /sign\.ts: there is no spriteFrame ".*#purple"/],
    ['a module without a prefab', () => buildSmall('one', 'red', 'no-node'), /no-node.*sign\.ts must export/],
  ])('%s', async (_, run, message) => {
    await expect(Promise.resolve().then(run)).rejects.toThrow(message);
  });
});
