import type { Asset, AssetKind } from '#engine/assets/Asset';
import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import type {
  AssetOfKind,
  AudioClip,
  BytesAsset,
  JsonAsset,
  Prefab,
  SceneAsset,
  SpineData,
  SpriteAtlas,
  SpriteFrame,
  TextAsset,
} from '#engine/assets/assets';
import { bundleLocationOf, SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { engine } from '#engine/Engine';
import { PromiseError } from '../async/PromiseError';
import { BaseManager } from '../classes/BaseManager';
import { registerClass } from '../classes/registry';
import { Entry } from '../Entry';
import { Logger } from '../host/Logger';
import { ports } from '../host/ports';
import { TimerManager } from '../time/TimerManager';
import { messageOf } from '../utils/messageOf';
import { AssetBundleInfoChecker } from './AssetBundleInfoChecker';
import { AssetBundleRequest, AssetBundleRequestState } from './AssetBundleRequest';
import type { AssetsBundle } from './AssetsBundle';
import { DownloadedBundles } from './DownloadedBundles';
import { LoadedBundles } from './LoadedBundles';
import { RemotePictures } from './RemotePictures';
import { startRetriedLoad } from './retryUntilLoaded';

export type LoadCallback<T> = (ok: boolean, asset?: T, error?: Error) => void;
/** `percent` is a whole number from 0 to 100. */
export type LoadProgress = (percent: number, url: string) => void;

const RELEASE_INTERVAL_SECONDS = 8;

/** Adds the suffix of pictures to a path. A frame of an atlas ("<atlas>#<frame>") needs none. */
const toFramePath = (path: string): string => (path.includes('#') ? path : path + SPRITE_FRAME_SUFFIX);

/**
 * Loads assets by path, together with their bundle. Counts the users of each bundle, and unloads it soon after the last
 * one has released it. Call `releaseAsset` for each asset that you have loaded.
 */
@registerClass('AssetsManager')
export class AssetsManager extends BaseManager {
  private readonly bundles = new LoadedBundles();
  private readonly pictures = new RemotePictures();
  private mWaitingRequests: AssetBundleRequest[] = [];
  /** Requests that are loading a bundle, by the name of the bundle. */
  private readonly mLoadingRequests = new Map<string, AssetBundleRequest>();
  private mMaxBundleLoadCount = 5;
  private mTimer = 0;

  override onInit(): void {
    this.mWaitingRequests = [];
    this.mLoadingRequests.clear();
    engine.assets.pages.loadPolicy = startRetriedLoad;
  }

  loadPrefab = this.loader('prefab');
  loadAtlas = this.loader('spriteAtlas');
  loadAudio = this.loader('audio');
  loadText = this.loader('text');
  loadJson = this.loader('json');
  loadSpine = this.loader('spine');
  loadBytes = this.loader('bytes');

  loadSpriteFrame(path: string, callback?: LoadCallback<SpriteFrame>, progress?: LoadProgress): void {
    this.loadAsset(toFramePath(path), 'spriteFrame', callback, progress);
  }

  loadPrefabAsync(path: string, progress?: LoadProgress): Promise<Prefab> {
    return this.loadAssetAsync(path, 'prefab', progress);
  }

  loadAtlasAsync(path: string, progress?: LoadProgress): Promise<SpriteAtlas> {
    return this.loadAssetAsync(path, 'spriteAtlas', progress);
  }

  loadSpriteFrameAsync(path: string, progress?: LoadProgress): Promise<SpriteFrame> {
    return this.loadAssetAsync(toFramePath(path), 'spriteFrame', progress);
  }

  loadAudioAsync(path: string, progress?: LoadProgress): Promise<AudioClip> {
    return this.loadAssetAsync(path, 'audio', progress);
  }

  loadTextAsync(path: string, progress?: LoadProgress): Promise<TextAsset> {
    return this.loadAssetAsync(path, 'text', progress);
  }

  loadJsonAsync(path: string, progress?: LoadProgress): Promise<JsonAsset> {
    return this.loadAssetAsync(path, 'json', progress);
  }

  loadSpineAsync(path: string, progress?: LoadProgress): Promise<SpineData> {
    return this.loadAssetAsync(path, 'spine', progress);
  }

  loadBytesAsync(path: string, progress?: LoadProgress): Promise<BytesAsset> {
    return this.loadAssetAsync(path, 'bytes', progress);
  }

  loadSceneAsync(path: string, progress?: LoadProgress): Promise<SceneAsset> {
    return this.loadAssetAsync(path, 'scene', progress);
  }

  loadAsset<K extends AssetKind>(
    path: string,
    type: K,
    callback?: LoadCallback<AssetOfKind[K]>,
    progress?: LoadProgress,
  ): void {
    const request = new AssetBundleRequest(
      path,
      type,
      // This cast is safe, because the bundle returns an asset of the requested type.
      (asset: Asset) => callback?.(true, asset as AssetOfKind[K]),
      (error) => callback?.(false, undefined, error),
      progress && ((done, total, url) => progress(Math.floor((done / total) * 100), url)),
    );
    this.mWaitingRequests.push(request);
    this.tryLoadNext();
    if (!path) Logger.error(`Asset path is not valid: ${path}.\n${new Error().stack ?? ''}`);
  }

  /** Rejects with a `PromiseError` if the asset cannot be loaded. */
  loadAssetAsync<K extends AssetKind>(path: string, type: K, progress?: LoadProgress): Promise<AssetOfKind[K]> {
    return new Promise((resolve, reject) => {
      const callback: LoadCallback<AssetOfKind[K]> = (_ok, asset, error) =>
        asset ? resolve(asset) : reject(PromiseError.from(error));
      this.loadAsset(path, type, callback, progress);
    });
  }

  /** Sets how many requests can load their bundle at the same time. */
  setMaxBundleLoadCount(count: number): void {
    this.mMaxBundleLoadCount = Math.max(1, count);
    this.tryLoadNext();
  }

  isLocalAsset(path: string): boolean {
    return AssetBundleInfoChecker.isLocalAssetBundle(this.bundleNameFromPath(path));
  }

  isRemoteAsset(path: string): boolean {
    return AssetBundleInfoChecker.isRemoteAssetBundle(this.bundleNameFromPath(path));
  }

  /**
   * Returns the name of the bundle to which `path` belongs, even if this bundle does not exist. Empty if the path is
   * invalid.
   */
  bundleNameFromPath(path: string): string {
    return bundleLocationOf(path)?.name ?? '';
  }

  bundleNameFromDirectory(directory: string): string {
    return this.bundleNameFromPath(`${directory}/any`);
  }

  assetPathInsideBundle(path: string): string {
    return bundleLocationOf(path)?.inside ?? '';
  }

  hasAssetBundle(name: string): boolean {
    return this.bundles.get(name) !== undefined;
  }

  /** Loads the bundle of a folder without its assets. */
  async preloadAssetBundle(directory: string): Promise<void> {
    const name = this.bundleNameFromDirectory(directory);
    if (!name) throw PromiseError.errorWith(`Bundle path: ${directory} is invalid.`);
    try {
      await this.bundles.preload(name);
    } catch (error) {
      Logger.warn(`Preload bundle ${name} error: ${messageOf(error)}.`);
      throw PromiseError.from(error);
    }
  }

  /** Loads all bundles of the resource server, one after another. */
  async loadAllAsset(): Promise<void> {
    const names = AssetBundleInfoChecker.getAllAssetBundleNames();
    Logger.info('loadAllAsset', names, names.length);
    for (const name of names.reverse()) {
      await this.bundles.preload(name).catch((error: unknown) => Logger.warn(`Preload bundle ${name} error: `, error));
    }
  }

  loadRemoteSpriteFrameAsync(url: string): Promise<SpriteFrame> {
    return this.pictures.load(url);
  }

  releaseRemoteSpriteFrame(url: string): void {
    this.pictures.release(url);
  }

  /**
   * Releases an asset. Call it as often as the asset was loaded. Returns the bundle of the asset, or undefined if the
   * bundle is not loaded.
   */
  releaseAsset(path: string, type?: AssetKind): AssetsBundle | undefined {
    const bundle = this.bundles.get(this.bundleNameFromPath(path));
    const asset = bundle?.bundle.get(this.assetPathInsideBundle(path), type as AssetKind);
    if (!bundle || !asset) return bundle;
    asset.decRef();
    bundle.release();
    Logger.info(`release asset: ${path}`);
    return bundle;
  }

  releaseSpriteFrame(path: string): AssetsBundle | undefined {
    return this.releaseAsset(toFramePath(path), 'spriteFrame');
  }

  /** Frees an asset even if it is in use. The number of users of its bundle does not change. */
  forceReleaseAsset(path: string, type?: AssetKind): AssetsBundle | undefined {
    const bundle = this.bundles.get(this.bundleNameFromPath(path));
    const asset = bundle?.bundle.get(this.assetPathInsideBundle(path), type as AssetKind);
    if (asset) {
      Logger.info(`force release asset: ${path}`);
      asset.free();
    }
    return bundle;
  }

  /** Unloads a bundle and all its assets at once. */
  forceReleaseBundle(name: string): void {
    if (!this.hasAssetBundle(name)) return;
    this.unloadBundle(name);
    Logger.info(`force unload bundle ${name}.`);
  }

  /** Marks a bundle as unused, so that it is unloaded after a few seconds. */
  safelyReleaseBundle(name: string): void {
    const bundle = this.bundles.get(name);
    if (!bundle) return;
    bundle.releaseAll();
    Logger.info(`safely unload bundle ${name}.`);
  }

  unloadBundle(name: string): void {
    this.bundles.unload(name);
  }

  /** Starts to unload unused bundles every few seconds. */
  startReleaseLoop(): void {
    const timers = Entry.getManager(TimerManager);
    timers?.cancel(this.mTimer);
    this.mTimer = timers?.loopCallWithoutDelay(RELEASE_INTERVAL_SECONDS, () => this.releaseUnused()) ?? 0;
  }

  isAssetBundleLoaded(path: string): boolean {
    return DownloadedBundles.has(this.bundleNameFromPath(path));
  }

  deleteBundle(name: string): void {
    this.forceReleaseBundle(name);
    DownloadedBundles.delete(name);
  }

  deleteObsoleteBundleCachesSoftly(): void {
    this.deleteObsoleteAssetCaches();
  }

  deleteObsoleteBundleCachesImmediately(): void {
    this.deleteObsoleteAssetCaches(0);
  }

  /** Deletes the files of old bundles: one every `interval` seconds, or all at once if `interval` is 0. */
  deleteObsoleteAssetCaches(interval = 5): void {
    const paths = DownloadedBundles.findObsoleteFiles();
    if (paths.length === 0) {
      Logger.info('No obsolete asset bundle to delete.');
      return;
    }
    Logger.info('Need delete old assets: ', [...paths]);
    if (interval <= 0) {
      for (const path of paths) ports.downloads?.remove(path);
      return;
    }
    const removeNext = () => ports.downloads?.remove(paths.shift() ?? '');
    Entry.getManager(TimerManager)?.loopCallUntil(0, interval, removeNext, () => paths.length === 0);
  }

  /**
   * Starts all requests whose bundle is loaded. Also starts one request for another bundle, unless too many bundles are
   * being loaded.
   */
  private tryLoadNext(): void {
    const ready = this.mWaitingRequests.filter(({ assetPath }) =>
      this.hasAssetBundle(this.bundleNameFromPath(assetPath)),
    );
    if (ready.length) this.mWaitingRequests = this.mWaitingRequests.filter((request) => !ready.includes(request));
    for (const request of ready) void this.load(request);
    if (this.mLoadingRequests.size >= this.mMaxBundleLoadCount) return;
    const next = this.mWaitingRequests.findIndex(
      ({ assetPath }) => !this.mLoadingRequests.has(this.bundleNameFromPath(assetPath)),
    );
    const [request] = next < 0 ? [] : this.mWaitingRequests.splice(next, 1);
    if (request) void this.load(request);
  }

  private async load(request: AssetBundleRequest): Promise<void> {
    const { assetPath, assetType } = request;
    const name = this.bundleNameFromPath(assetPath);
    const inside = this.assetPathInsideBundle(assetPath);
    if (!name) {
      this.fail(request, new AssetNotFoundError(`Asset path is not valid: ${assetPath}`));
      return;
    }
    request.state = AssetBundleRequestState.Loading;
    const bundle = this.bundles.get(name)?.retain() ?? (await this.openBundle(request, name));
    if (!bundle) return;
    let asset: Asset;
    try {
      const pendingAsset = bundle.bundle.load(inside, assetType, request.progressAction);
      // Other requests may need the same bundle. They don't have to wait for this file.
      this.tryLoadNext();
      asset = await pendingAsset;
      // Loads the asset again if it was freed in the meantime.
      if (!asset.isValid) asset = await bundle.bundle.load(inside, assetType);
      asset.addRef();
    } catch (error) {
      bundle.release();
      if (this.canRetry(request, bundle, inside)) this.retry(request, name);
      else this.fail(request, error);
      return;
    }
    request.onAssetLoadSuccess(asset);
    this.tryLoadNext();
  }

  private async openBundle(request: AssetBundleRequest, name: string): Promise<AssetsBundle | undefined> {
    this.mLoadingRequests.set(name, request);
    const opening = this.bundles.open(name).finally(() => this.mLoadingRequests.delete(name));
    try {
      return await opening;
    } catch (error) {
      this.fail(request, error);
      return undefined;
    }
  }

  private fail(request: AssetBundleRequest, reason: unknown): void {
    request.onAssetLoadFailure(reason);
    this.tryLoadNext();
  }

  /** True if a failed request can be repeated. Native apps don't repeat requests for sounds. */
  private canRetry(request: AssetBundleRequest, bundle: AssetsBundle, inside: string): boolean {
    if (request.retried || (ports.runtime.isNative && request.assetType === 'audio')) return false;
    return bundle.bundle.has(inside, request.assetType);
  }

  /** Repeats a request. Deletes and downloads the bundle again if it has no other users. */
  private retry(request: AssetBundleRequest, name: string): void {
    Logger.warn(`在加载 ${request.assetPath} 监测到 AssetBundle ${name} 可能不完整，尝试删除重新下载`);
    request.retried = true;
    request.state = AssetBundleRequestState.Waiting;
    if (this.bundles.get(name)?.dirty === false) this.deleteBundle(name);
    this.mWaitingRequests.push(request);
    this.tryLoadNext();
  }

  private releaseUnused(): void {
    for (const name of this.bundles.names.filter((each) => !this.bundles.get(each)?.dirty)) {
      this.unloadBundle(name);
      Logger.info(`unload bundle ${name}`);
    }
    engine.assets.releaseUnused();
  }

  private loader<K extends AssetKind>(type: K) {
    return (path: string, callback?: LoadCallback<AssetOfKind[K]>, progress?: LoadProgress): void =>
      this.loadAsset(path, type, callback, progress);
  }
}
