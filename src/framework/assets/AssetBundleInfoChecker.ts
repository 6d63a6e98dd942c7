import type { SpriteFrame } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { PromiseError } from '../async/PromiseError';
import { withTimeout } from '../async/withTimeout';
import { Logger } from '../host/Logger';
import { PrefUtils } from '../host/PrefUtils';
import { ports } from '../host/ports';
import { md5 } from '../utils/md5';
import { Bundle } from './AssetBundleConst';
import { BundleBuildInfo } from './BundleBuildInfo';
import { type BundleInfo, type BundleList, readBundleList } from './BundleInfo';
import { FileManager } from './FileManager';

const LAST_BUILD_KEY = 'com.duvivuruzud.assetbundle.build.info.pref';
const RECORD_FILE = `${Bundle.BundleBuildInfoFileName}.txt`;

const FETCH_TIMEOUT_MS = 5000;
const PICTURE_TIMEOUT_MS = 3000;

const DIGEST = /^[0-9a-f]{32}$/;

type Md5Field = 'localBundleInfoMd5' | 'remoteBundleInfoMd5';

const LISTS: readonly { readonly name: string; readonly field: Md5Field }[] = [
  { name: Bundle.LocalBundleInfoFileName, field: 'localBundleInfoMd5' },
  { name: Bundle.RemoteBundleInfoFileName, field: 'remoteBundleInfoMd5' },
];

const noBundles: ReadonlyMap<string, BundleInfo> = new Map();

/**
 * Chooses the build whose content the game uses. Pages and mini games use the build that came with their code. Apps also
 * use a newer one from the resource server or the last start, if it fits their code.
 * Then it reads the two lists of bundles, which contain the version of each bundle.
 */
export class AssetBundleInfoChecker {
  static isChecked = false;
  static localBundleBuildInfo = new BundleBuildInfo();
  static currentBundleBuildInfo: BundleBuildInfo | undefined;
  /** Background of the start screen, if the build has a special one. */
  static cacheMainSceneBgSpirteFrame: SpriteFrame | undefined;

  private static pendingCheck: Promise<void> | undefined;
  private static lastBuild = new BundleBuildInfo();
  private static local = noBundles;
  private static remote = noBundles;

  /** Runs once, and later calls return the same promise. After a failure it can be called again. */
  static start(): Promise<void> {
    if (AssetBundleInfoChecker.pendingCheck) {
      Logger.info('Asset bundle info has been checked.');
      return AssetBundleInfoChecker.pendingCheck;
    }
    AssetBundleInfoChecker.isChecked = true;
    AssetBundleInfoChecker.pendingCheck = AssetBundleInfoChecker.check().catch((error: unknown) => {
      AssetBundleInfoChecker.pendingCheck = undefined;
      throw PromiseError.from(error);
    });
    return AssetBundleInfoChecker.pendingCheck;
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

  /**
   * Returns the packaged bundle. If the server has another version, or if only the server has the bundle, returns the
   * one on the server.
   */
  static assetBundleInfoForName(name: string): BundleInfo | undefined {
    const local = AssetBundleInfoChecker.local.get(name);
    const remote = AssetBundleInfoChecker.remote.get(name);
    return !remote || local?.md5 === remote.md5 ? local : remote;
  }

  /**
   * Loads the special background of the start screen, if the build has one. Never rejects: without the picture, the
   * start screen shows its normal background.
   */
  static async cacheMainSceneBgSpriteFrame(): Promise<void> {
    const url = AssetBundleInfoChecker.currentBundleBuildInfo?.sceneBgPath;
    if (!url) return;
    try {
      const picture = engine.assets.loadPicture(url);
      const frame = await withTimeout(picture, PICTURE_TIMEOUT_MS, `The picture "${url}" takes too long.`);
      AssetBundleInfoChecker.cacheMainSceneBgSpirteFrame = frame.addRef();
    } catch (error) {
      Logger.warn('The start screen shows its normal background.', error);
    }
  }

  static releaseMainSceneBgSpriteFrame(): void {
    AssetBundleInfoChecker.cacheMainSceneBgSpirteFrame?.decRef();
    AssetBundleInfoChecker.cacheMainSceneBgSpirteFrame = undefined;
  }

  private static async check(): Promise<void> {
    const packaged = new BundleBuildInfo(await FileManager.readFileInAssetFolder(RECORD_FILE));
    AssetBundleInfoChecker.localBundleBuildInfo = packaged;
    const canUpdate = ports.runtime.isNative;
    AssetBundleInfoChecker.lastBuild = new BundleBuildInfo(canUpdate ? PrefUtils.getString(LAST_BUILD_KEY) : '');
    let serverBuild = canUpdate ? await AssetBundleInfoChecker.fetchRecord(packaged) : new BundleBuildInfo();
    const remembered = fittingBuild(rememberedBuild(AssetBundleInfoChecker.lastBuild, serverBuild), packaged);
    const newestBuild = [remembered, fittingBuild(serverBuild, packaged)].reduce(newerBuild, packaged);
    // The resources may have moved to another server. That one has the newest build then.
    if (canUpdate && newestBuild.resourceBaseUrl !== packaged.resourceBaseUrl) {
      const movedBuild = await AssetBundleInfoChecker.fetchRecord(newestBuild);
      if (movedBuild.isValid) serverBuild = movedBuild;
    }
    const published = fittingBuild(serverBuild, packaged);
    let current = AssetBundleInfoChecker.choose(packaged, remembered, published);
    try {
      await AssetBundleInfoChecker.useBuild(current);
    } catch (error) {
      // The build of the last start may no longer be on the server. Then the game uses the build that the server has
      // now, or the packaged one.
      if (current !== remembered || !serverBuild.isValid) throw error;
      current = published.higherThan(packaged) ? published : packaged;
      Logger.warn(`The server no longer has the build of the last start. It now has: ${current}`);
      await AssetBundleInfoChecker.useBuild(current);
    }
    await AssetBundleInfoChecker.deleteObsoleteFiles(current);
    if (canUpdate && current.isValid) PrefUtils.setString(LAST_BUILD_KEY, current.toString());
  }

  private static async useBuild(build: BundleBuildInfo): Promise<void> {
    AssetBundleInfoChecker.currentBundleBuildInfo = build;
    const [local, remote] = await Promise.all([AssetBundleInfoChecker.loadList(0), AssetBundleInfoChecker.loadList(1)]);
    AssetBundleInfoChecker.local = local.infos;
    AssetBundleInfoChecker.remote = remote.infos;
  }

  private static async fetchRecord(known: BundleBuildInfo): Promise<BundleBuildInfo> {
    if (!known.isResourceUrlValid) return new BundleBuildInfo();
    const url = `${known.resourceBaseUrl}${RECORD_FILE}`;
    try {
      // The time in the URL prevents an answer from a cache.
      const download = ports.text(`${url}?t=${ports.clock.now()}`);
      const text = await withTimeout(download, FETCH_TIMEOUT_MS, `"${url}" takes too long.`);
      Logger.info(`remote build info content: ${text}`);
      return buildWithAddresses(new BundleBuildInfo(text));
    } catch (error) {
      Logger.info('The resource server has no newer build, or did not respond.', error);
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
    return parseList(await readComplete(read, ports.packageRoot + file, tag), file, tag);
  }

  /** Returns a stored list, or downloads it. Stores a downloaded list only if it is not damaged. */
  private static async loadDownloadedList(file: string, tag: string): Promise<BundleList> {
    const path = FileManager.filePathInWritableDirectory(file);
    if (await FileManager.fileExists(path)) {
      const storedList = readBundleList(await FileManager.readFile(path));
      if (storedList.infos.size > 0 && storedList.errors.length === 0) {
        Logger.info(`use cache file: ${path}`);
        return storedList;
      }
      Logger.warn(`The stored list ${path} is damaged and will be downloaded again.`);
      await FileManager.deleteFile(path);
    }
    const base = AssetBundleInfoChecker.currentBundleBuildInfo?.resourceBaseUrl;
    if (!base) {
      Logger.error('resource url is invalid.');
      throw PromiseError.errorWith('resource url is invalid.');
    }
    const url = base + file;
    Logger.info(`load remote file: ${url}`);
    const read = () => withTimeout(ports.text(url), FETCH_TIMEOUT_MS, `"${url}" takes too long.`);
    const text = await readComplete(read, url, tag);
    const list = parseList(text, file, tag);
    if (list.infos.size > 0 && list.errors.length === 0) {
      Logger.info(`write file: ${path}`);
      await FileManager.writeFile(path, text);
    }
    return list;
  }

  /** Deletes the stored lists of the build from the last start, unless the current build uses the same lists. */
  private static async deleteObsoleteFiles(current: BundleBuildInfo): Promise<void> {
    for (const { name, field } of LISTS) {
      const old = AssetBundleInfoChecker.lastBuild[field];
      if (!old || old === current[field]) continue;
      const path = FileManager.filePathInWritableDirectory(`${name}_${old}.txt`);
      if (!(await FileManager.fileExists(path))) continue;
      await FileManager.deleteFile(path);
      Logger.info(`delete file: ${path}`);
    }
  }
}

const newerBuild = (one: BundleBuildInfo, other: BundleBuildInfo): BundleBuildInfo =>
  other.higherThan(one) ? other : one;

const addressesOf = ({ baseUrl, socketUrl, resBaseUrl }: BundleBuildInfo): readonly string[] => [
  baseUrl,
  socketUrl,
  resBaseUrl,
];

/**
 * Returns `build` if all its addresses are complete, otherwise an empty record. In an app, an address such as "/api" leads
 * to the files of the app.
 */
function buildWithAddresses(build: BundleBuildInfo): BundleBuildInfo {
  if (!build.isValid || addressesOf(build).every((address) => address.includes('://'))) return build;
  Logger.warn(`This build has no complete addresses, so apps cannot use it: ${build}`);
  return new BundleBuildInfo();
}

/**
 * Returns the build of the last start. Returns an empty record if the resource server now names other addresses: the
 * build of the last start may have been published by mistake, and its game server may belong to a test.
 */
function rememberedBuild(lastBuild: BundleBuildInfo, serverBuild: BundleBuildInfo): BundleBuildInfo {
  const isCurrent = !serverBuild.isValid || `${addressesOf(serverBuild)}` === `${addressesOf(lastBuild)}`;
  return isCurrent ? buildWithAddresses(lastBuild) : new BundleBuildInfo();
}

/**
 * Returns `build` if an app with the package `packaged` can use its content, otherwise an empty record. Both must have
 * the same local list, because it names the versions of the code and of the bundles in the package.
 */
function fittingBuild(build: BundleBuildInfo, packaged: BundleBuildInfo): BundleBuildInfo {
  if (!build.isValid || build.localBundleInfoMd5 === packaged.localBundleInfoMd5) return build;
  Logger.info(`This build is for another version of the app: ${build}`);
  return new BundleBuildInfo();
}

/**
 * Reads a list, and checks it with the checksum `tag`. A damaged list is read once more without the browser's cache.
 * Throws if it is damaged again.
 * With half a list, the game would start without many of its pictures.
 */
async function readComplete(read: () => Promise<string>, url: string, tag: string): Promise<string> {
  for (let attempt = 1; attempt <= 2; attempt++) {
    const text = await read();
    if (!DIGEST.test(tag) || [text, normalizeLines(text)].some((each) => md5(each) === tag)) return text;
    Logger.warn(`"${url}" is damaged and will be downloaded again.`);
    engine.assets.source.refetchNextTime?.(url);
  }
  throw PromiseError.errorWith(`"${url}" was damaged in two downloads.`);
}

/** Returns the list with "\n" as line end and without empty lines, like the text from which its checksum was made. */
const normalizeLines = (text: string): string =>
  text
    .split(/[\r\n]+/)
    .map((line) => line.trim())
    .filter(Boolean)
    .join('\n');

/**
 * Reads a list of bundles, and logs damaged lines. Throws if the list is empty, unless its checksum says that it has to
 * be empty.
 */
function parseList(text: string, file: string, tag: string): BundleList {
  const list = readBundleList(text);
  const [firstError, ...more] = list.errors;
  if (firstError) Logger.error(`${file}: ${firstError}${more.length ? ` And ${more.length} more damaged lines.` : ''}`);
  if (list.infos.size === 0 && tag !== md5('')) throw PromiseError.errorWith(`The list ${file} contains no bundle.`);
  return list;
}
