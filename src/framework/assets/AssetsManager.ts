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
import { BaseManager } from '../BaseManager';
import { Entry } from '../Entry';
import { Logger } from '../Logger';
import { messageOf } from '../messageOf';
import { PromiseError } from '../PromiseError';
import { ports } from '../ports';
import { registerClass } from '../registry';
import { startRetriedLoad } from '../retryUntilLoaded';
import { TimerManager } from '../TimerManager';
import { AssetBundleInfoChecker } from './AssetBundleInfoChecker';
import { AssetBundleRequest, AssetBundleRequestState } from './AssetBundleRequest';
import type { AssetsBundle } from './AssetsBundle';
import { DownloadedBundles } from './DownloadedBundles';
import { LoadedBundles } from './LoadedBundles';
import { RemotePictures } from './RemotePictures';

export type LoadCallback<T> = (ok: boolean, asset?: T, error?: Error) => void;
/** Whole percent, and the file that has just ended. */
export type LoadProgress = (percent: number, url: string) => void;

/** Seconds. */
const RELEASE_INTERVAL = 8;

/** A frame of an atlas ("<atlas>#<frame>") is no file of its own. */
const framePath = (path: string): string => (path.includes('#') ? path : path + SPRITE_FRAME_SUFFIX);

/**
 * Loads assets by path: finds the bundle, loads it once, counts who uses it and unloads it when nobody does any more.
 * Whoever loads an asset holds a reference to it and gives it back by `releaseAsset`.
 */
@registerClass('AssetsManager')
export class AssetsManager extends BaseManager {
  private readonly bundles = new LoadedBundles();
  private readonly pictures = new RemotePictures();
  private mWaitingRequests: AssetBundleRequest[] = [];
  /** By bundle: the request for which the queue is loading it. */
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
    this.loadAsset(framePath(path), 'spriteFrame', callback, progress);
  }

  loadPrefabAsync(path: string, progress?: LoadProgress): Promise<Prefab> {
    return this.loadAssetAsync(path, 'prefab', progress);
  }

  loadAtlasAsync(path: string, progress?: LoadProgress): Promise<SpriteAtlas> {
    return this.loadAssetAsync(path, 'spriteAtlas', progress);
  }

  loadSpriteFrameAsync(path: string, progress?: LoadProgress): Promise<SpriteFrame> {
    return this.loadAssetAsync(framePath(path), 'spriteFrame', progress);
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
      // The bundle gives what was asked for.
      (asset: Asset) => callback?.(true, asset as AssetOfKind[K]),
      (error) => callback?.(false, undefined, error),
      progress && ((done, total, url) => progress(Math.floor((done / total) * 100), url)),
    );
    this.mWaitingRequests.push(request);
    this.tryLoadNext();
    if (!path) Logger.error(`Asset path is not valid: ${path}.\n${new Error().stack ?? ''}`);
  }

  /** Rejects with a `PromiseError`. */
  loadAssetAsync<K extends AssetKind>(path: string, type: K, progress?: LoadProgress): Promise<AssetOfKind[K]> {
    return new Promise((resolve, reject) => {
      const answer: LoadCallback<AssetOfKind[K]> = (_ok, asset, error) =>
        asset ? resolve(asset) : reject(PromiseError.from(error));
      this.loadAsset(path, type, answer, progress);
    });
  }

  /** How many bundles the queue loads at once. */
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

  /** Empty when the path lies in no bundle. */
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

  /** Loads the bundle of a folder and none of its assets. */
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

  /** Every bundle of the resource server, one after another. */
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

  /** Gives back one load of the asset; answers the bundle when it is loaded. */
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
    return this.releaseAsset(framePath(path), 'spriteFrame');
  }

  /** Frees the asset, whoever still shows it; its bundle stays counted. */
  forceReleaseAsset(path: string, type?: AssetKind): AssetsBundle | undefined {
    const bundle = this.bundles.get(this.bundleNameFromPath(path));
    const asset = bundle?.bundle.get(this.assetPathInsideBundle(path), type as AssetKind);
    if (asset) {
      Logger.info(`force release asset: ${path}`);
      asset.free();
    }
    return bundle;
  }

  /** Unloads the bundle now, with all its assets. */
  forceReleaseBundle(name: string): void {
    if (!this.hasAssetBundle(name)) return;
    this.unloadBundle(name);
    Logger.info(`force unload bundle ${name}.`);
  }

  /** Leaves the bundle to the next round of releases. */
  safelyReleaseBundle(name: string): void {
    const bundle = this.bundles.get(name);
    if (!bundle) return;
    bundle.releaseAll();
    Logger.info(`safely unload bundle ${name}.`);
  }

  unloadBundle(name: string): void {
    this.bundles.unload(name);
  }

  /** From now on bundles that nobody uses are unloaded every few seconds. */
  startReleaseLoop(): void {
    const timers = Entry.getManager(TimerManager);
    timers?.cancel(this.mTimer);
    this.mTimer = timers?.loopCallWithoutDelay(RELEASE_INTERVAL, () => this.releaseUnused()) ?? 0;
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

  /** One file every so many seconds; 0 deletes all at once. */
  deleteObsoleteAssetCaches(interval = 5): void {
    const paths = DownloadedBundles.obsolete();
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

  /** First whatever needs no further bundle, then one request that does. */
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
    const bundle = this.bundles.get(name)?.retain() ?? (await this.openFor(request, name));
    if (!bundle) return;
    let asset: Asset;
    try {
      const coming = bundle.bundle.load(inside, assetType, request.progressAction);
      // Its file may take long, and others have waited for the same bundle.
      this.tryLoadNext();
      asset = await coming;
      // Its last holder may have let go of it in this very moment.
      if (!asset.isValid) asset = await bundle.bundle.load(inside, assetType);
      asset.addRef();
    } catch (error) {
      bundle.release();
      if (this.mayRetry(request, bundle, inside)) this.retry(request, name);
      else this.fail(request, error);
      return;
    }
    request.onAssetLoadSuccess(asset);
    this.tryLoadNext();
  }

  private async openFor(request: AssetBundleRequest, name: string): Promise<AssetsBundle | undefined> {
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

  /** What the bundle lists it must be able to give. Native players fail on sounds that are whole. */
  private mayRetry(request: AssetBundleRequest, bundle: AssetsBundle, inside: string): boolean {
    if (request.retried || (ports.runtime.isNative && request.assetType === 'audio')) return false;
    return bundle.bundle.has(inside, request.assetType);
  }

  /** Once more, from a fresh download when nobody else uses the bundle. */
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
