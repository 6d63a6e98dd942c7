import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import { engine } from '#engine/Engine';
import { Logger } from '../Logger';
import { messageOf } from '../messageOf';
import { AssetBundleInfoChecker } from './AssetBundleInfoChecker';
import { AssetsBundle } from './AssetsBundle';
import type { BundleInfo } from './BundleInfo';
import { DownloadedBundles } from './DownloadedBundles';

/** They come with the code or the launcher and stay for ever. */
const BUILT_IN: ReadonlySet<string> = new Set(['main', 'resources', 'internal', 'scripts']);

function infoOf(name: string): BundleInfo {
  const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
  if (!info) throw new AssetNotFoundError(`BundleInfo for ${name} not found.`);
  return info;
}

/**
 * The bundles in memory, with the count of those who use them. A bundle is fetched once, however many ask for it, and
 * holds the bundles that it needs for as long as it is loaded.
 */
export class LoadedBundles {
  private readonly used = new Map<string, AssetsBundle>();
  /** Fetched ahead: ready, but nobody's yet. */
  private readonly resting = new Map<string, AssetsBundle>();
  private readonly fetching = new Map<string, Promise<AssetsBundle>>();

  get(name: string): AssetsBundle | undefined {
    return this.used.get(name);
  }

  get names(): readonly string[] {
    return [...this.used.keys()];
  }

  /** Loads a bundle with all that it needs, and counts the caller as a user. */
  async open(name: string): Promise<AssetsBundle> {
    return this.load(name, () => this.use(name).retain());
  }

  /** Loads a bundle ahead; the bundles that it needs are counted as for any other. */
  async preload(name: string): Promise<void> {
    await this.load(name, () => {
      const bundle = this.used.get(name) ?? this.resting.get(name);
      if (bundle) this.holdDependencies(bundle);
    });
  }

  unload(name: string): void {
    const bundle = this.used.get(name);
    if (!bundle) return;
    if (!AssetBundleInfoChecker.assetBundleInfoForName(name)) {
      Logger.warn(`Cant find bundle info for: ${name}`);
      return;
    }
    this.used.delete(name);
    engine.assets.removeBundle(bundle.bundle);
    if (bundle.holdsDependencies) for (const needed of bundle.info.deps) this.used.get(needed)?.release();
  }

  /** Fetches side by side whatever is missing, keeps all of it from being unloaded meanwhile, then lets `take` have it. */
  private async load<T>(name: string, take: () => T): Promise<T> {
    const results = await Promise.allSettled(neededBy(name).map((info) => this.fetch(info)));
    const held = results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []));
    try {
      for (const result of results) if (result.status === 'rejected') throw result.reason;
      return take();
    } finally {
      for (const bundle of held) bundle.release();
    }
  }

  private async fetch(info: BundleInfo): Promise<AssetsBundle> {
    const { name } = info;
    const ready = this.used.get(name) ?? this.resting.get(name);
    if (ready) return ready.retain();
    const fetching = this.fetching.get(name) ?? this.fetchNew(info).finally(() => this.fetching.delete(name));
    this.fetching.set(name, fetching);
    return (await fetching).retain();
  }

  private async fetchNew(info: BundleInfo): Promise<AssetsBundle> {
    const { name, md5 } = info;
    try {
      const bundle = new AssetsBundle(info, await engine.assets.loadBundle(placeOf(info), md5));
      Logger.info(`Load bundle ${name} success.`);
      this.resting.set(name, bundle);
      return bundle;
    } catch (error) {
      Logger.info(`Load bundle ${name} error: ${messageOf(error)}.`);
      throw error;
    }
  }

  private use(name: string): AssetsBundle {
    const known = this.used.get(name);
    if (known) return known;
    const bundle = this.resting.get(name);
    if (!bundle) throw new Error(`The bundle ${name} was unloaded while it was being loaded.`);
    this.resting.delete(name);
    this.used.set(name, bundle);
    this.holdDependencies(bundle);
    return bundle;
  }

  private holdDependencies(bundle: AssetsBundle): void {
    if (bundle.holdsDependencies) return;
    bundle.holdsDependencies = true;
    for (const name of bundle.info.deps) if (!BUILT_IN.has(name)) this.use(name).retain();
  }
}

/** A bundle and all that it needs, directly or not. */
function neededBy(name: string): readonly BundleInfo[] {
  const infos = new Map([[name, infoOf(name)]]);
  // The map grows while it is walked.
  for (const { deps } of infos.values()) {
    for (const needed of deps) {
      const info = infoOf(needed);
      if (!BUILT_IN.has(needed)) infos.set(needed, infos.get(needed) ?? info);
    }
  }
  return [...infos.values()];
}

/** The name of a packaged bundle, or the address of one on the resource server. */
function placeOf(info: BundleInfo): string {
  if (!info.isRemote) {
    Logger.info(`Load local bundle: ${info.name}`);
    return info.name;
  }
  const base = AssetBundleInfoChecker.currentBundleBuildInfo?.resourceBaseUrl;
  if (!base) throw new Error('Resource base url is not valid.');
  const url = `${base}remote/${info.md5FileName}`;
  Logger.info(`Load remote bundle: ${url}, version: ${info.md5}`);
  DownloadedBundles.makeFolder(info.name);
  return url;
}
