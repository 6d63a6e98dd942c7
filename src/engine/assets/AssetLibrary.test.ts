/*
 * Checks loading, sharing and freeing of assets against two small bundles whose files live in a
 * plain object. The shop bundle refers to pictures and a font of the common bundle, so most tests
 * load both indexes through `load` first and then ask one of the bundles for an asset. Tests
 * change `files` or replace methods of `source` to cause failures and delays. Results are read
 * from the assets themselves and from the URLs and freed pages that `source` records. Reference
 * counts decide when something is freed, so the order of `addRef`, `decRef` and the loads matters.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { HeadlessAssets } from '#hosts/headless/HeadlessAssets';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { Label } from '../components/Label';
import { Sprite } from '../components/Sprite';
import { engine } from '../Engine';
import { asset, compilePrefab, type NodeDraft, nestedPrefab, node, part } from '../prefab/builder';
import { instantiate } from '../prefab/instantiate';
import type { BundleIndex } from './formats';
import { atlasFrame } from './formats';

const page = { file: 'common.webp', size: 1, width: 1024, height: 1024, resolution: 2 };
/**
 * `star` covers 40 pixels in the picture but measures 50 untrimmed. At resolution 2 that makes a
 * frame 25 wide, which the first test expects.
 */
const frames = {
  'btn/red': { rect: [0, 0, 200, 80] },
  star: { rect: [200, 0, 40, 40], trim: [5, 5, 50, 50] },
} as const;
/**
 * Prefabs refer to assets by these paths, while the indexes call the bundles `gameassets_common5`
 * and `gameassets_views_shop`. `locate` has to get from one form to the other, so change both
 * together.
 */
const COMMON = 'gameassets/common-5';
const SHOP = 'gameassets/-views/shop';

const prefab = (path: string, draft: NodeDraft) => compilePrefab(path, draft);
const sign = node('sign', {}, [
  part(Sprite, { spriteFrame: asset('spriteFrame', atlasFrame(`${COMMON}/common`, 'star')) }),
]);

/** A picture file that is not loaded at the start. */
const latePage = { file: 'common-1.webp', size: 1, width: 512, height: 512, resolution: 2, late: true } as const;
/**
 * All three atlases and the font name the file `common.webp`, which makes it possible to check
 * that a shared picture is downloaded once. Only `bell` lies on the late page.
 */
const common: BundleIndex = {
  format: 1,
  name: 'gameassets_common5',
  assets: {
    spriteAtlas: {
      common: { pages: [page], frames },
      photo: { pages: [{ ...page, avif: true }], frames },
      icons: { pages: [page, latePage], frames: { ...frames, bell: { page: 1, rect: [0, 0, 9, 9] } } },
    },
    font: {
      digits: { size: 20, lineHeight: 28, baseline: 20, tinted: true, pages: [page], letters: { '1': { advance: 9 } } },
    },
  },
};
/**
 * Some entries are broken on purpose: `prefab/ring` contains itself, `prefab/lost` refers to a
 * frame that the index lacks, and `gone` has no file. The 16 assets in `many` exceed the number of
 * downloads that may run at once.
 */
const shop: BundleIndex = {
  format: 1,
  name: 'gameassets_views_shop',
  assets: {
    prefab: {
      'prefab/shop': prefab(
        'shop',
        node(
          'shop',
          {},
          [part(Label, { bitmapFont: asset('font', `${COMMON}/digits`) })],
          [nestedPrefab('left', `${SHOP}/prefab/sign`)],
        ),
      ),
      'prefab/sign': prefab('sign', sign),
      'prefab/bell': prefab(
        'bell',
        node('bell', {}, [part(Sprite, { spriteFrame: asset('spriteFrame', atlasFrame(`${COMMON}/icons`, 'bell')) })]),
      ),
      'prefab/ring': prefab('ring', nestedPrefab('ring', `${SHOP}/prefab/ring`)),
      'prefab/lost': prefab(
        'lost',
        node('lost', {}, [part(Sprite, { spriteFrame: asset('spriteFrame', `${SHOP}/x`) })]),
      ),
    },
    text: { rules: { file: 'rules.txt', size: 6 }, gone: { file: 'gone.txt', size: 3 } },
    json: { words: { file: 'words.json', size: 12 } },
    bytes: {
      ...Object.fromEntries([...'abcdefghijklmnop'].map((name) => [`many/${name}`, { file: name, size: 1 }])),
      tables: { file: 'tables.bin', size: 12 },
    },
  },
};

let files: Record<string, string>;
let source: HeadlessAssets;
/**
 * A location without a slash is a bundle name, to which the version is appended. The other one is
 * a URL that already contains its version and loses only its trailing slash.
 */
const load = async () => {
  const needed = await engine.assets.loadBundle('gameassets_common5', 'v1');
  return { needed, bundle: await engine.assets.loadBundle('https://files/shop_v2/', 'v2') };
};

// Built anew for each test, because tests delete and overwrite entries.
beforeEach(() => {
  files = {
    'gameassets_common5_v1/index.json': JSON.stringify(common),
    'gameassets_common5_v1/common.webp': 'picture',
    'gameassets_common5_v1/common-1.webp': 'picture',
    'https://files/shop_v2/index.json': JSON.stringify(shop),
    'https://files/shop_v2/rules.txt': '规则',
    ...Object.fromEntries([...'abcdefghijklmnop'].map((name) => [`https://files/shop_v2/${name}`, name])),
  };
  // The callback reads `files` at each request, so a change in the middle of a test affects the
  // next download.
  source = new HeadlessAssets((url) => files[url]);
  engine.boot(Object.assign(new HeadlessHost(true), { assets: source }));
});

test('loads the assets of a prefab from all bundles, and frees them with its last reference', async () => {
  const { needed, bundle } = await load();
  const seen: string[] = [];
  const made = (await bundle.load('prefab/shop', 'prefab', (done, total) => seen.push(`${done}/${total}`))).addRef();
  const root = instantiate(made);
  const star = root.child('left')?.getComponent(Sprite)?.spriteFrame;
  expect([star?.name, star?.width, root.getComponent(Label)?.bitmapFont?.advance.get('1')]).toEqual(['star', 25, 9]);
  // Progress counts picture and other files, not assets: the label's font and the nested sign's
  // atlas need the same single picture.
  expect(seen).toEqual(['1/1']);
  expect(source.requestedUrls.filter((url) => url.endsWith('.webp'))).toHaveLength(1);
  engine.assets.releaseUnused();
  // The loaded prefab holds the atlas, so `releaseUnused` must leave it alone. The node tree holds
  // no reference: after `decRef` below, the star is invalid although `root` still exists.
  expect([star?.isValid, needed.get('common', 'spriteAtlas')?.refCount]).toEqual([true, 1]);
  made.decRef();
  expect([star?.isValid, needed.get('common'), bundle.get('prefab/shop')]).toEqual([false, undefined, undefined]);
  // Pages are given back to the host a microtask later than the assets are freed.
  await Promise.resolve();
  expect(source.freedPages).toHaveLength(1);
});

test('loads a picture again if its last user releases it while a prefab that needs it is being loaded', async () => {
  const { needed, bundle } = await load();
  const atlas = (await needed.load('common', 'spriteAtlas')).addRef();
  const loading = [bundle.load('prefab/sign', 'prefab'), needed.loadFolder('', 'spriteAtlas')] as const;
  // Drops the last reference while both loads are still under way. Each of them must end with a
  // valid atlas and not with the one that is freed here.
  atlas.decRef();
  const [sign, atlases] = await Promise.all(loading);
  const star = instantiate(sign).getComponent(Sprite)?.spriteFrame;
  expect([star?.isValid, atlases.every(({ isValid }) => isValid)]).toEqual([true, true]);
});

test('loads late files when a frame is drawn during the start, and directly afterwards', async () => {
  const late = 'gameassets_common5_v1/common-1.webp';
  const isAsked = () => source.requestedUrls.includes(late);
  const { needed } = await load();
  const icons = (await needed.load('icons', 'spriteAtlas')).addRef();
  const page = icons.getSpriteFrame('bell')?.page;
  // The size comes from the index, so layout works before the picture has arrived.
  expect([isAsked(), page?.image, page?.width]).toEqual([false, undefined, 512]);
  // Two draws ask for the same page, and both callbacks must be called once it is there.
  const drawn = [1, 2].map(() => new Promise<void>((here) => page?.fetch?.(here)));
  await Promise.all(drawn);
  expect([isAsked(), page?.image]).toEqual([true, late]);
  // Frees the common and the late page, hence two freed pages. After `fetchLate`, the next load
  // brings the late picture with it, without a draw.
  icons.decRef();
  await engine.assets.pages.fetchLate();
  expect(source.freedPages).toHaveLength(2);
  expect((await needed.load('icons', 'spriteAtlas')).getSpriteFrame('bell')?.page.image).toBe(late);
});

test('repeats a failed late file while it is needed, and frees it if it is loaded too late', async () => {
  const late = 'gameassets_common5_v1/common-1.webp';
  const { needed } = await load();
  const icons = (await needed.load('icons', 'spriteAtlas')).addRef();
  const page = icons.getSpriteFrame('bell')?.page;
  let askAgain = (): Promise<void> => Promise.resolve();
  // Stands in for a retry policy. The first failure is swallowed, and the test itself decides
  // through `askAgain` when the next attempt happens.
  engine.assets.pages.loadPolicy = (_what, load, isWanted) => {
    askAgain = async () => (isWanted() ? load() : undefined);
    return { firstAttempt: load().catch(() => undefined) };
  };
  delete files[late];
  const redraw = vi.fn();
  await page?.fetch?.(redraw);
  expect([redraw.mock.calls.length, page?.image]).toEqual([0, undefined]);
  files[late] = 'picture';
  // The attempt must start before `decRef`, while the page is still wanted. The picture then
  // arrives without a user and has to be freed.
  const coming = askAgain();
  icons.decRef();
  await coming;
  expect(source.freedPages.map(({ image }) => image)).toContain(late);
  const again = (await needed.load('icons', 'spriteAtlas')).getSpriteFrame('bell')?.page;
  delete files[late];
  await again?.fetch?.(redraw);
  files[late] = 'picture';
  // `redraw` was also passed to the first page, which was released before its picture came. The
  // single call therefore belongs to this second page.
  await askAgain();
  expect([redraw.mock.calls.length, again?.image]).toEqual([1, late]);
});

test('loads a prefab together with its late files after the start of the game', async () => {
  const { needed, bundle } = await load();
  const bell = (await needed.load('icons', 'spriteAtlas')).addRef().getSpriteFrame('bell');
  engine.assets.pages.postponesLate = false;
  // The atlas was loaded while late files were still postponed. Loading the prefab must fill in
  // this same page object, not just a new one.
  expect(bell?.page.image).toBeUndefined();
  await bundle.load('prefab/bell', 'prefab');
  expect(bell?.page.image).toBe('gameassets_common5_v1/common-1.webp');
});

test('stops waiting for a late file after a timeout', async () => {
  const { needed, bundle } = await load();
  (await needed.load('icons', 'spriteAtlas')).addRef();
  engine.assets.pages.postponesLate = false;
  // Replaced only after the atlas has loaded, so that just the late picture hangs. Its promise
  // never settles, and only the timeout can end the wait.
  vi.spyOn(source, 'picture').mockReturnValue(new Promise(() => {}));
  const opened = vi.fn();
  void bundle.load('prefab/bell', 'prefab').then(opened);
  // Lets pending promises continue before each step, then advances engine time. The wait is
  // measured in engine time, so the test does not take real seconds.
  const pass = async (seconds: number) => {
    const end = engine.time + seconds;
    while (engine.time < end) {
      await new Promise((goOn) => setTimeout(goOn));
      engine.step(1);
    }
    return opened.mock.calls.length;
  };
  // The prefab is still waiting after 4 seconds and has opened after 6, so the timeout must lie
  // between them.
  expect([await pass(4), await pass(2)]).toEqual([0, 1]);
});

test.each([
  [true, 'common.avif'],
  [false, 'common.webp'],
])('if the host supports AVIF: %s, loads "%s"', async (takesAvif, file) => {
  // Both formats exist in `files`, so the requested name depends only on `takesAvif` and the
  // page's `avif` flag.
  files['gameassets_common5_v1/common.avif'] = 'picture';
  Object.assign(source, { takesAvif });
  const { needed } = await load();
  await needed.load('photo', 'spriteAtlas');
  expect(source.requestedUrls.at(-1)).toBe(`gameassets_common5_v1/${file}`);
});

test('loads an asset only once for two calls at the same time, and resolves them asynchronously', async () => {
  const { bundle } = await load();
  let answered = false;
  // The second call starts before the first has ended and must join it: both get the same object
  // from one request.
  const loads = [bundle.load('rules', 'text'), bundle.load('rules', 'text')];
  void loads[0]?.then(() => {
    answered = true;
  });
  expect(answered).toBe(false);
  const [first, second] = await Promise.all(loads);
  expect([first === second, first?.text]).toEqual([true, '规则']);
  expect(source.requestedUrls.filter((url) => url.endsWith('rules.txt'))).toHaveLength(1);
});

// The messages are compared as parts of the thrown text, so more context may surround them.
test.each([
  [
    'an asset that the index lacks',
    'nothing',
    'text',
    'There is no text "nothing" of the bundle "gameassets_views_shop"',
  ],
  ['a lost file', 'gone', 'text', 'There is no file "https://files/shop_v2/gone.txt"'],
  ['a prefab that holds itself', 'prefab/ring', 'prefab', 'These assets refer to each other: prefab "prefab/ring"'],
  ['a prefab with a lost picture', 'prefab/lost', 'prefab', 'There is no spriteFrame "x"'],
] as const)('names the problem when loading %s', async (_what, path, kind, message) => {
  const { bundle } = await load();
  await expect(bundle.load(path, kind)).rejects.toThrow(message);
});

test('can load an asset after a failed attempt', async () => {
  const { bundle } = await load();
  const picture = files['gameassets_common5_v1/common.webp'];
  delete files['gameassets_common5_v1/common.webp'];
  // The failed attempt must not be remembered, or the second load would reject as well.
  await expect(bundle.load('prefab/sign', 'prefab')).rejects.toThrow('common.webp');
  files['gameassets_common5_v1/common.webp'] = picture ?? '';
  expect((await bundle.load('prefab/sign', 'prefab')).isValid).toBe(true);
});

test.each([
  ['incomplete bytes', 'bytes', 'tables', 'tables.bin', 'half'],
  ['incomplete JSON', 'json', 'words', 'words.json', '{"half":'],
  ['an error message instead of JSON', 'json', 'words', 'words.json', '{"error":"busy"}'],
  ['an error message instead of a text', 'text', 'rules', 'rules.txt', '{"error":"busy"}'],
] as const)('does not load %s from the cache again', async (_what, kind, path, file, wrong) => {
  const { bundle } = await load();
  const url = `https://files/shop_v2/${file}`;
  const refetchNextTime = vi.fn();
  Object.assign(source, { refetchNextTime });
  // `tables` and `words` have no file by default. The fallback is valid JSON of exactly 12 bytes,
  // the size that the index gives for both. `rules` keeps its text, whose two characters take 6
  // bytes in UTF-8.
  const content = files[url] ?? '{"w":"hole"}';
  files[url] = wrong;
  await expect(bundle.load(path, kind)).rejects.toThrow(file);
  // Exactly one request to bypass the cache, made by the failed load and not by the retry.
  expect(refetchNextTime.mock.calls).toEqual([[url]]);
  files[url] = content;
  expect((await bundle.load(path, kind)).isValid).toBe(true);
});

// An object without `format`, a JSON `null` and a text that cannot be parsed take different ways
// through `parseIndex`, but must end in the same error.
test.each(['{"error":"busy"}', 'null', '{"format":1,'])(
  'does not load the index %s from the cache again',
  async (wrong) => {
    const refetchNextTime = vi.fn();
    Object.assign(source, { refetchNextTime });
    files['gameassets_common5_v1/index.json'] = wrong;
    await expect(load()).rejects.toThrow('is not a bundle index');
    expect(refetchNextTime.mock.calls).toEqual([['gameassets_common5_v1/index.json']]);
  },
);

test('rejects and frees an asset if its bundle was removed while it was loading', async () => {
  const { needed } = await load();
  const late = needed.load('common', 'spriteAtlas');
  // The picture is still being loaded here. When it arrives, its bundle is closed, so the page
  // must be freed instead of staying in memory.
  engine.assets.removeBundle(needed);
  await expect(late).rejects.toThrow('was removed before its spriteAtlas "common" had loaded');
  await Promise.resolve();
  expect([source.freedPages.length, engine.assets.bundle('gameassets_common5')]).toEqual([1, undefined]);
  // Without a version, the folder is the plain name, with no underscore after it.
  await expect(engine.assets.loadBundle('nowhere')).rejects.toThrow('There is no file "nowhere/index.json"');
});

test('starts few downloads at the same time, and completes all of them without new frames', async () => {
  const { bundle } = await load();
  engine.step(0.01);
  let most = 0;
  let running = 0;
  const { bytes } = source;
  // Counts the downloads that overlap. The delay of 1 ms keeps each one open long enough for
  // others to start beside it.
  source.bytes = async (url) => {
    most = Math.max(most, ++running);
    await new Promise((resolve) => setTimeout(resolve, 1));
    running--;
    return bytes.call(source, url);
  };
  // No `engine.step` follows, so the end of one download has to start the next.
  expect(await bundle.loadFolder('many')).toHaveLength(16);
  expect(most).toBe(5);
  expect(bundle.list('many')).toHaveLength(16);
});
