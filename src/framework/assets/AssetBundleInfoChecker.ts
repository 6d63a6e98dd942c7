import type { SpriteFrame } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { Logger } from '../Logger';
import { md5 } from '../md5';
import { PrefUtils } from '../PrefUtils';
import { PromiseError } from '../PromiseError';
import { ports } from '../ports';
import { withTimeout } from '../withTimeout';
import { Bundle } from './AssetBundleConst';
import { BundleBuildInfo } from './BundleBuildInfo';
import { type BundleInfo, type BundleList, readBundleList } from './BundleInfo';
import { FileManager } from './FileManager';

const REMEMBERED_KEY = 'com.duvivuruzud.assetbundle.build.info.pref';
const RECORD_FILE = `${Bundle.BundleBuildInfoFileName}.txt`;

/** Milliseconds; whoever waits longer has no server to speak of. */
const FETCH_TIMEOUT = 5000;
const PICTURE_TIMEOUT = 3000;

const DIGEST = /^[0-9a-f]{32}$/;

type Md5Field = 'localBundleInfoMd5' | 'remoteBundleInfoMd5';

const LISTS: readonly { readonly name: string; readonly field: Md5Field }[] = [
  { name: Bundle.LocalBundleInfoFileName, field: 'localBundleInfoMd5' },
  { name: Bundle.RemoteBundleInfoFileName, field: 'remoteBundleInfoMd5' },
];

const noBundles: ReadonlyMap<string, BundleInfo> = new Map();

/**
 * The catalogue of all bundles. Before the game begins it chooses the build that counts (on the resource server, of the
 * last run or in the package) and reads its lists; afterwards it knows the version of each bundle.
 */
export class AssetBundleInfoChecker {
  static isChecked = false;
  static localBundleBuildInfo = new BundleBuildInfo();
  static currentBundleBuildInfo: BundleBuildInfo | undefined;
  /** The picture behind the start screen, when the build brings one. */
  static cacheMainSceneBgSpirteFrame: SpriteFrame | undefined;

  private static checking: Promise<void> | undefined;
  private static remembered = new BundleBuildInfo();
  private static local = noBundles;
  private static remote = noBundles;

  /** Runs once; whoever comes later gets the same answer. After a failure it may be tried again. */
  static start(): Promise<void> {
    if (AssetBundleInfoChecker.checking) {
      Logger.info('Asset bundle info has been checked.');
      return AssetBundleInfoChecker.checking;
    }
    AssetBundleInfoChecker.isChecked = true;
    AssetBundleInfoChecker.checking = AssetBundleInfoChecker.check().catch((error: unknown) => {
      AssetBundleInfoChecker.checking = undefined;
      throw PromiseError.from(error);
    });
    return AssetBundleInfoChecker.checking;
  }

  static isLocalAssetBundle(name: string): boolean {
    return AssetBundleInfoChecker.local.has(name);
  }

  static isRemoteAssetBundle(name: string): boolean {
    return AssetBundleInfoChecker.remote.has(name);
  }

  static getAllAssetBundleNames(): string[] {
    return [...AssetBundleInfoChecker.remote.keys()];
  }

  /** The packaged bundle when it is as new as the one on the server. */
  static assetBundleInfoForName(name: string): BundleInfo | undefined {
    const local = AssetBundleInfoChecker.local.get(name);
    const remote = AssetBundleInfoChecker.remote.get(name);
    return !remote || local?.md5 === remote.md5 ? local : remote;
  }

  /** Never fails: without the picture the start screen shows its own. */
  static async cacheMainSceneBgSpriteFrame(): Promise<void> {
    const url = AssetBundleInfoChecker.currentBundleBuildInfo?.sceneBgPath;
    if (!url) return;
    try {
      const picture = engine.assets.loadPicture(url);
      const frame = await withTimeout(picture, PICTURE_TIMEOUT, `The picture "${url}" takes too long.`);
      AssetBundleInfoChecker.cacheMainSceneBgSpirteFrame = frame.addRef();
    } catch (error) {
      Logger.warn('The start screen keeps its own background.', error);
    }
  }

  static releaseMainSceneBgSpriteFrame(): void {
    AssetBundleInfoChecker.cacheMainSceneBgSpirteFrame?.decRef();
    AssetBundleInfoChecker.cacheMainSceneBgSpirteFrame = undefined;
  }

  private static async check(): Promise<void> {
    const packaged = new BundleBuildInfo(await FileManager.readFileInAssetFolder(RECORD_FILE));
    AssetBundleInfoChecker.localBundleBuildInfo = packaged;
    // A mini-game's host brings its own updates.
    const follows = !ports.runtime.isMiniGame;
    const remembered = new BundleBuildInfo(follows ? PrefUtils.getString(REMEMBERED_KEY) : '');
    AssetBundleInfoChecker.remembered = remembered;
    const known = remembered.higherThan(packaged) ? remembered : packaged;
    const published = follows ? await AssetBundleInfoChecker.fetchRecord(known) : new BundleBuildInfo();
    let current = AssetBundleInfoChecker.choose(packaged, remembered, published);
    try {
      await AssetBundleInfoChecker.use(current);
    } catch (error) {
      // A server that has gone back to an earlier build has no files of the later one any more.
      if (current !== remembered || !published.isValid) throw error;
      current = published.higherThan(packaged) ? published : packaged;
      Logger.warn(`The build of the last run has gone from the server, which now has: ${current}`);
      await AssetBundleInfoChecker.use(current);
    }
    await AssetBundleInfoChecker.deleteObsoleteFiles(current);
    if (follows && current.isValid) PrefUtils.setString(REMEMBERED_KEY, current.toString());
  }

  private static async use(build: BundleBuildInfo): Promise<void> {
    AssetBundleInfoChecker.currentBundleBuildInfo = build;
    const [local, remote] = await Promise.all([AssetBundleInfoChecker.loadList(0), AssetBundleInfoChecker.loadList(1)]);
    AssetBundleInfoChecker.local = local.infos;
    AssetBundleInfoChecker.remote = remote.infos;
  }

  private static async fetchRecord(known: BundleBuildInfo): Promise<BundleBuildInfo> {
    if (!known.isResourceUrlValid) return new BundleBuildInfo();
    const url = `${known.resourceBaseUrl}${RECORD_FILE}`;
    try {
      // The time in the address keeps every cache on the way out of it.
      const answer = ports.text(`${url}?t=${ports.clock.now()}`);
      const text = await withTimeout(answer, FETCH_TIMEOUT, `"${url}" takes too long.`);
      Logger.info(`remote build info content: ${text}`);
      return new BundleBuildInfo(text);
    } catch (error) {
      Logger.info('The resource server tells of no newer build.', error);
      return new BundleBuildInfo();
    }
  }

  private static choose(
    packaged: BundleBuildInfo,
    remembered: BundleBuildInfo,
    published: BundleBuildInfo,
  ): BundleBuildInfo {
    if (published.isValid && published.higherThan(remembered) && published.higherThan(packaged)) {
      Logger.info(`use remote build info: ${published}`);
      return published;
    }
    if (remembered.isValid && remembered.higherThan(packaged)) {
      Logger.info(`use cache build info: ${remembered}`);
      return remembered;
    }
    Logger.info(`use local build info: ${packaged}`);
    return packaged;
  }

  private static async loadList(which: 0 | 1): Promise<BundleList> {
    const { name, field } = LISTS[which] as (typeof LISTS)[number];
    const tag = AssetBundleInfoChecker.currentBundleBuildInfo?.[field] ?? '';
    const file = `${name}_${tag}.txt`;
    if (tag !== AssetBundleInfoChecker.localBundleBuildInfo[field]) {
      return AssetBundleInfoChecker.loadDownloadedList(file, tag);
    }
    Logger.info(`load file in package: ${file}`);
    const read = () => FileManager.readFileInAssetFolder(file);
    return usable(await whole(read, ports.packageRoot + file, tag), file, tag);
  }

  /** Only a whole list is kept for later runs, so that one broken download does not spoil them all. */
  private static async loadDownloadedList(file: string, tag: string): Promise<BundleList> {
    const path = FileManager.filePathInWritableDirectory(file);
    if (await FileManager.fileExists(path)) {
      const kept = readBundleList(await FileManager.readFile(path));
      if (kept.infos.size > 0 && kept.damage.length === 0) {
        Logger.info(`use cache file: ${path}`);
        return kept;
      }
      Logger.warn(`The stored list ${path} is damaged and will be fetched again.`);
      await FileManager.deleteFile(path);
    }
    const base = AssetBundleInfoChecker.currentBundleBuildInfo?.resourceBaseUrl;
    if (!base) {
      Logger.error('resource url is invalid.');
      throw PromiseError.errorWith('resource url is invalid.');
    }
    const url = base + file;
    Logger.info(`load remote file: ${url}`);
    const read = () => withTimeout(ports.text(url), FETCH_TIMEOUT, `"${url}" takes too long.`);
    const text = await whole(read, url, tag);
    const list = usable(text, file, tag);
    if (list.infos.size > 0 && list.damage.length === 0) {
      Logger.info(`write file: ${path}`);
      await FileManager.writeFile(path, text);
    }
    return list;
  }

  /** Lists that the last run had downloaded and this build no longer names. */
  private static async deleteObsoleteFiles(current: BundleBuildInfo): Promise<void> {
    for (const { name, field } of LISTS) {
      const old = AssetBundleInfoChecker.remembered[field];
      if (!old || old === current[field]) continue;
      const path = FileManager.filePathInWritableDirectory(`${name}_${old}.txt`);
      if (!(await FileManager.fileExists(path))) continue;
      await FileManager.deleteFile(path);
      Logger.info(`delete file: ${path}`);
    }
  }
}

/**
 * A list is named by its digest. One that came cut is read once more: a browser would keep it for a year. With half of a
 * list the game would begin and lack half of its pictures.
 */
async function whole(read: () => Promise<string>, url: string, tag: string): Promise<string> {
  for (let turn = 1; turn <= 2; turn++) {
    const text = await read();
    if (!DIGEST.test(tag) || [text, plain(text)].some((each) => md5(each) === tag)) return text;
    Logger.warn(`"${url}" is damaged and will be fetched again.`);
    engine.assets.source.refetchNextTime?.(url);
  }
  throw PromiseError.errorWith(`"${url}" came damaged twice.`);
}

/** The list with its own line ends. Hosts and gateways may write others, or add empty lines. */
const plain = (text: string): string =>
  text
    .split(/[\r\n]+/)
    .map((line) => line.trim())
    .filter(Boolean)
    .join('\n');

/** A build without bundles of a kind has an empty list, named as such; any other empty list is a lost one. */
function usable(text: string, file: string, tag: string): BundleList {
  const list = readBundleList(text);
  const [damage, ...more] = list.damage;
  if (damage) Logger.error(`${file}: ${damage}${more.length ? ` And ${more.length} more lines like it.` : ''}`);
  if (list.infos.size === 0 && tag !== md5('')) throw PromiseError.errorWith(`The list ${file} names no bundle.`);
  return list;
}
