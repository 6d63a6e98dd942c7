/*
 * Checks how a start chooses between the packaged build, the remembered one and the one on a
 * server, and which lists of bundles it then reads, stores or deletes. Each test fills in-memory
 * folders and a storage map, calls `newRun` for a checker with fresh static fields, and awaits
 * `start()`. The `text` port answers from those folders, and a missing file rejects like a 404. A
 * second `newRun` with the same map acts as the next start of the game, so the order of runs and
 * of changes to the folders matters.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { HeadlessAssets } from '#hosts/headless/HeadlessAssets';
import { ManualClock } from '#hosts/headless/HeadlessHost';
import type { RuntimeInfo } from '../host/ports';
import { md5 } from '../utils/md5';
import { BundleBuildInfo } from './BundleBuildInfo';
import { BundleInfo } from './BundleInfo';

/**
 * Has to equal the key that the checker uses, because tests put builds into the storage and read
 * them back directly.
 */
const REMEMBERED = 'com.duvivuruzud.assetbundle.build.info.pref';
/**
 * The fields are name, version, dependencies as JSON, priority, isRemote and isZip. Here that
 * means version "aaaaa", priority 5, and a bundle from the package.
 */
const COMMON = 'gameassets_common5|aaaaa|[]|5|false|false';
const BOARD = 'remote_board|bbbbb|["gameassets_common5"]|1|true|false';

/** Returns a build record. `local` and `remote` are the checksums of its two lists. */
const record = (time: number, local = 'l1', remote = 'r1', host = 'game') =>
  `web|https://${host}/api|https://${host}/res||${local}|${remote}|com.game|1.0.${time}|0|${time}||wss://${host}`;

let packaged: Record<string, string>;
let server: Record<string, string>;
/** Files of a second resource server. */
let otherServer: Record<string, string>;
/**
 * Addresses requested since the last `newRun`, without their query.
 */
let asked: string[];
let clock: ManualClock;

/**
 * The values are functions because tests replace `packaged`, `server` and `otherServer` as a
 * whole. Each request thus sees the current object.
 */
const FOLDERS: Readonly<Record<string, () => Record<string, string>>> = {
  'assets/': () => packaged,
  'https://game/res/web/': () => server,
  'https://other/res/web/': () => otherServer,
};

/** Only apps look for newer builds. */
const APP: RuntimeInfo = { platform: 'ANDROID', isNative: true, isMiniGame: false };

/** Simulates a restart of the game: resets the modules and keeps the storage. */
async function newRun(storage: Map<string, string>, runtime = APP) {
  vi.resetModules();
  // These imports have to come after the reset. Otherwise the ports would be connected in an old
  // copy of the module, and the new checker would not see them.
  const { connectPorts } = await import('../host/ports');
  const { AssetBundleInfoChecker: checker } = await import('./AssetBundleInfoChecker');
  asked = [];
  clock = new ManualClock();
  connectPorts({
    clock,
    runtime,
    log: () => undefined,
    packageRoot: 'assets/',
    store: {
      get: (key) => storage.get(key),
      set: (key, value) => void storage.set(key, value),
      remove: (key) => void storage.delete(key),
      clear: () => storage.clear(),
    },
    text: async (url) => {
      // The checker adds "?t=" and the time to the address of a build record. Without this cut,
      // the file name would not be found in a folder.
      const address = url.replace(/\?.*/, '');
      asked.push(address);
      const [, folder = '', file = ''] = /^(.*\/)(.*)$/.exec(address) ?? [];
      const text = FOLDERS[folder]?.()[file];
      if (text === undefined) throw new Error(`404 ${address}`);
      return text;
    },
  });
  return checker;
}

beforeEach(() => {
  // "l1" and "r1" are not 32 hexadecimal digits, so the checker skips the comparison of checksums.
  // Tests of damaged lists use real MD5 values instead.
  packaged = { 'bundle_build.txt': record(100), 'bundle_infos_l1.txt': COMMON, 'remote_bundle_infos_r1.txt': BOARD };
  server = {};
  otherServer = {};
});

test('uses and stores the packaged build if there is no resource server', async () => {
  const storage = new Map<string, string>();
  const checker = await newRun(storage);
  await checker.start();
  expect(checker.currentBundleBuildInfo?.version).toBe('1.0.100');
  // Contains only the names of the remote list, so "gameassets_common5" is missing although it is
  // in the package.
  expect(checker.getAllAssetBundleNames()).toEqual(['remote_board']);
  expect(checker.assetBundleInfoForName('remote_board')?.deps).toEqual(['gameassets_common5']);
  expect(storage.get(REMEMBERED)).toBe(record(100));
});

test.each([
  ['a newer build', record(200, 'l1', 'r2'), '1.0.200'],
  ['a build of the same moment', record(100, 'l1', 'r2'), '1.0.100'],
  ['an older build', record(50, 'l1', 'r2'), '1.0.100'],
  ['a newer build for other code', record(200, 'l2', 'r2'), '1.0.100'],
  ['a page instead of a record', '<!doctype html><title>Not found</title>', '1.0.100'],
  ['a record cut short', record(200).slice(0, -8), '1.0.100'],
])('chooses the build if the server offers %s', async (_, offered, version) => {
  server = { 'bundle_build.txt': offered, 'remote_bundle_infos_r2.txt': BOARD.replace('bbbbb', 'ccccc') };
  const checker = await newRun(new Map());
  await checker.start();
  expect(checker.currentBundleBuildInfo?.version).toBe(version);
});

test('uses downloaded lists in later starts, and deletes them when newer ones come', async () => {
  const storage = new Map<string, string>();
  server = { 'bundle_build.txt': record(200, 'l1', 'r2'), 'remote_bundle_infos_r2.txt': BOARD };
  await (await newRun(storage)).start();
  expect(storage.has('file:remote_bundle_infos_r2.txt')).toBe(true);

  // Now the record and the list can only come from the storage: build 200 is remembered, and its
  // list "r2" was stored by the first run.
  server = {};
  const offline = await newRun(storage);
  await offline.start();
  expect(offline.currentBundleBuildInfo?.version).toBe('1.0.200');
  expect(asked).not.toContain('https://game/res/web/remote_bundle_infos_r2.txt');

  server = { 'bundle_build.txt': record(300, 'l1', 'r3'), 'remote_bundle_infos_r3.txt': BOARD };
  await (await newRun(storage)).start();
  // Build 300 names "r3", so the list "r2" of the last start is deleted. "l1" never became a
  // stored file, because its checksum equals the packaged one and it is read from the package.
  expect([...storage.keys()].filter((key) => key.startsWith('file:'))).toEqual(['file:remote_bundle_infos_r3.txt']);
});

const incomplete = 'web|/api|resources||l1|r1|com.game|1.0.200|0|200||/';

// The second start has to drop the remembered build, because the server now names other addresses.
// In the third case, build 250 is remembered and the server offers 220: the older 220 wins, since
// 250 is dropped before the times are compared. The last case changes only the game server, so the
// first start stays with build 200 and does not ask the second resource server.
test.each([
  { mistake: 'incomplete addresses', build: incomplete, meanwhile: '1.0.100', repaired: record(100) },
  { mistake: 'another server', build: record(200, 'l1', 'r1', 'other'), meanwhile: '1.0.250', repaired: record(100) },
  {
    mistake: 'another server that has newer builds',
    build: record(200, 'l1', 'r1', 'other'),
    meanwhile: '1.0.250',
    repaired: record(220),
  },
  {
    mistake: 'another game server',
    build: record(200).replace('//game/api', '//other/api'),
    meanwhile: '1.0.200',
    repaired: record(100),
  },
])('returns to its own servers after a build for $mistake was replaced', async ({ build, meanwhile, repaired }) => {
  const storage = new Map<string, string>();
  otherServer = { 'bundle_build.txt': record(250, 'l1', 'r1', 'other') };
  server = { 'bundle_build.txt': build };
  const misled = await newRun(storage);
  await misled.start();
  expect(misled.currentBundleBuildInfo?.version).toBe(meanwhile);

  server = { 'bundle_build.txt': repaired };
  const checker = await newRun(storage);
  await checker.start();
  expect(`${checker.currentBundleBuildInfo}`).toBe(repaired);
});

// No server responds here, so there are no addresses to compare with. The stored build is rejected
// only because its own addresses lack "://".
test('ignores a stored build without complete addresses', async () => {
  const checker = await newRun(new Map([[REMEMBERED, incomplete]]));
  await checker.start();
  expect(`${checker.currentBundleBuildInfo}`).toBe(record(100));
});

test('follows the resources to another server, also after the old server was closed', async () => {
  const storage = new Map<string, string>();
  server = { 'bundle_build.txt': record(200, 'l1', 'r1', 'other') };
  otherServer = { 'bundle_build.txt': record(300, 'l1', 'r1', 'other') };
  // In the first round, build 200 leads to the other server, which has 300. In the second round
  // the old server is gone, and the remembered build 300 leads to the other server, which now has
  // 400.
  for (const newest of [300, 400]) {
    otherServer = { 'bundle_build.txt': record(newest, 'l1', 'r1', 'other') };
    const checker = await newRun(storage);
    await checker.start();
    expect(checker.currentBundleBuildInfo?.version).toBe(`1.0.${newest}`);
    server = {};
  }
});

test('starts an earlier build if the server has gone back to it', async () => {
  const storage = new Map([[REMEMBERED, record(200, 'l1', 'r2')]]);
  // Build 200 is remembered, but its list "r2" is nowhere to be found. Without a record from the
  // server, the checker does not fall back to the package, and the start fails.
  await expect((await newRun(storage)).start()).rejects.toThrow('_infos_');
  server = { 'bundle_build.txt': record(100) };
  const checker = await newRun(storage);
  // The remembered build 200 is still newer than 100 and is tried first. Its list fails again, but
  // now the server has a valid record, so the checker falls back to the packaged build and
  // remembers that one.
  await checker.start();
  expect([checker.currentBundleBuildInfo?.version, storage.get(REMEMBERED)]).toEqual(['1.0.100', record(100)]);
});

test.each([
  ['an error page', '<html>502</html>', false],
  ['nothing', '', false],
  ['a cut file', `${BOARD}\nremote_room|ddddd|["gameasse`, true],
])('starts normally after a download that contained %s', async (_, broken, playable) => {
  const storage = new Map<string, string>();
  server = { 'bundle_build.txt': record(200, 'l1', 'r2'), 'remote_bundle_infos_r2.txt': broken };
  const checker = await newRun(storage);
  if (playable) {
    await checker.start();
    expect(checker.isRemoteAssetBundle('remote_board')).toBe(true);
  } else await expect(checker.start()).rejects.toThrow('remote_bundle_infos_r2.txt');
  expect(storage.has('file:remote_bundle_infos_r2.txt')).toBe(false);

  // Now the server returns the complete list. If the start has failed, it is repeated, as after a tap on "retry".
  server['remote_bundle_infos_r2.txt'] = BOARD;
  // Uses the same checker again. This works because a failed start clears its pending promise,
  // while a successful one would be returned again without any download.
  if (!playable) await checker.start();
  await (await newRun(storage)).start();
  expect(storage.get('file:remote_bundle_infos_r2.txt')).toBe(BOARD);
});

test('downloads a list again if the stored one is damaged', async () => {
  const storage = new Map([['file:remote_bundle_infos_r2.txt', 'remote_board|b|["gam']]);
  server = { 'bundle_build.txt': record(200, 'l1', 'r2'), 'remote_bundle_infos_r2.txt': BOARD };
  const checker = await newRun(storage);
  await checker.start();
  // "bbbbb" comes from the server. The damaged stored line has the version "b".
  expect(checker.assetBundleInfoForName('remote_board')?.md5).toBe('bbbbb');
});

test('reads an incomplete list again, without the cache', async () => {
  const list = `remote_bundle_infos_${md5(BOARD)}.txt`;
  // The checksum belongs to the whole line, but the file contains only its first 15 characters,
  // "remote_board|bb".
  packaged = { ...packaged, 'bundle_build.txt': record(100, 'l1', md5(BOARD)), [list]: BOARD.slice(0, 15) };
  const checker = await newRun(new Map());
  // Has to be imported after `newRun`, to get the same engine as the checker.
  const { engine } = await import('#engine/Engine');
  // Replaces the short file by the complete one. The second read therefore succeeds only if the
  // checker has called this with the address of the list.
  const refetchNextTime = (url: string) => Object.assign(packaged, { [url.replace('assets/', '')]: BOARD });
  engine.assets.source = Object.assign(new HeadlessAssets(() => undefined), { refetchNextTime });
  await checker.start();
  expect(checker.assetBundleInfoForName('remote_board')?.md5).toBe('bbbbb');
});

test.each([
  ['CR LF', '\r\n'],
  ['an empty line', '\n\n'],
])('accepts a list with %s', async (_, lineEnd) => {
  const [list, none] = [`${BOARD}\n${COMMON}`, md5('')];
  packaged = { 'bundle_build.txt': record(100, md5(list), none) };
  // The checksum was made from the lines joined by "\n" without a line end after the last one. The
  // file differs from that, so it passes only after its lines were normalized.
  packaged[`bundle_infos_${md5(list)}.txt`] = `${list}\n`.replaceAll('\n', lineEnd);
  packaged[`remote_bundle_infos_${none}.txt`] = lineEnd;
  const checker = await newRun(new Map());
  await checker.start();
  expect(checker.assetBundleInfoForName('gameassets_common5')?.priority).toBe(5);
});

test('fails if a list stays incomplete, and succeeds with the next attempt', async () => {
  const whole = `${BOARD}\n${COMMON}`;
  const list = `remote_bundle_infos_${md5(whole)}.txt`;
  // The list lacks its second line, but the line that it has is well-formed. Only the checksum
  // shows that something is missing.
  packaged = {
    'bundle_build.txt': record(100, 'l1', md5(whole)),
    'bundle_infos_l1.txt': COMMON,
    [list]: BOARD,
  };
  const checker = await newRun(new Map());
  const { engine } = await import('#engine/Engine');
  const refetchNextTime = vi.fn();
  engine.assets.source = Object.assign(new HeadlessAssets(() => undefined), { refetchNextTime });
  await expect(checker.start()).rejects.toThrow(list);
  expect(refetchNextTime.mock.lastCall).toEqual([`assets/${list}`]);
  // Each damaged read has to be followed by this call, also the last one, so that the next attempt
  // does not get the damaged file from a cache.
  expect(refetchNextTime).toHaveBeenCalledTimes(asked.filter((url) => url.endsWith(list)).length);
  packaged[list] = whole;
  await checker.start();
  expect(checker.getAllAssetBundleNames()).toHaveLength(2);
});

test('starts after a few seconds if the server does not respond', async () => {
  const checker = await newRun(new Map());
  const { ports } = await import('../host/ports');
  const { text } = ports;
  // Requests to a server never settle. The packaged files still come from the original function,
  // which was saved before this replacement.
  ports.text = (url) => (url.startsWith('assets/') ? text(url) : new Promise(() => undefined));
  const started = checker.start();
  await vi.waitFor(() => {
    // `waitFor` repeats this callback until the expectation holds. Each repetition adds a second,
    // until the limit of 5000 ms for the record has passed.
    clock.forward(1000);
    expect(checker.currentBundleBuildInfo?.version).toBe('1.0.100');
  });
  await started;
});

test.each<RuntimeInfo>([
  { platform: 'WECHAT_GAME', isNative: false, isMiniGame: true },
  { platform: 'MOBILE_BROWSER', isNative: false, isMiniGame: false },
])('uses only the build that came with the code in $platform', async (runtime) => {
  const storage = new Map([[REMEMBERED, record(500)]]);
  server = { 'bundle_build.txt': record(900) };
  const checker = await newRun(storage, runtime);
  const { ports } = await import('../host/ports');
  // The record delivered with the code has to win over the file in the package, which is changed
  // to build 900 in the next line. Neither the stored build 500 nor the server's 900 may be used
  // or stored.
  ports.deliveredTexts = { 'bundle_build.txt': packaged['bundle_build.txt'] ?? '' };
  packaged['bundle_build.txt'] = record(900);
  await checker.start();
  expect(checker.currentBundleBuildInfo?.version).toBe('1.0.100');
  expect(storage.get(REMEMBERED)).toBe(record(500));
});

test('ignores the build of the last start if the app was updated since then', async () => {
  // The local list "l0" differs from the packaged "l1", so build 500 does not fit this app
  // although it is newer.
  const storage = new Map([[REMEMBERED, record(500, 'l0')]]);
  const checker = await newRun(storage);
  await checker.start();
  expect(checker.currentBundleBuildInfo?.version).toBe('1.0.100');
  expect(storage.get(REMEMBERED)).toBe(record(100));
});

test('prefers the packaged bundle if both lists have the same version', async () => {
  // "both" has the same version in both lists, and the packaged entry wins. "old" has version 1
  // here and 2 on the server, so the remote entry wins. "local" is missing in the remote list, and
  // "none" in both.
  packaged['bundle_infos_l1.txt'] = ['both|new|[]|1|false', 'old|1|[]', 'local|1'].join('\n');
  packaged['remote_bundle_infos_r1.txt'] = ['both|new|[]|1|true', 'old|2|[]|1|TRUE'].join('\n');
  const checker = await newRun(new Map());
  await checker.start();
  expect(['both', 'old', 'local', 'none'].map((name) => checker.assetBundleInfoForName(name)?.isRemote)).toEqual([
    false,
    true,
    false,
    undefined,
  ]);
});

test('accepts an empty list if its checksum says so', async () => {
  const none = md5('');
  packaged = { 'bundle_build.txt': record(100, 'l1', none), 'bundle_infos_l1.txt': COMMON };
  // An empty list normally makes the start fail. Here the checksum in the record is the one of an
  // empty text, so the list has to be empty.
  packaged[`remote_bundle_infos_${none}.txt`] = '';
  const checker = await newRun(new Map());
  await checker.start();
  expect(checker.getAllAssetBundleNames()).toEqual([]);
});

test('writes build records and bundle lines as it has read them', () => {
  expect(new BundleBuildInfo(` ${record(7)}\n`).toString()).toBe(record(7));
  // Fills the empty field before the checksums, which becomes one more folder at the end of the
  // resource address.
  expect(new BundleBuildInfo(record(7).replace('||l1', '|nb|l1')).resourceBaseUrl).toBe('https://game/res/web/nb/');
  expect(new BundleInfo(BOARD).toString()).toBe(BOARD);
  expect(new BundleInfo('x|1')).toMatchObject({ deps: [], priority: 1, isRemote: false, isZip: false });
});
