import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import { engine } from '#engine/Engine';
import { Logger } from '../host/Logger';
import { messageOf } from '../utils/messageOf';
import { AssetBundleInfoChecker } from './AssetBundleInfoChecker';
import { AssetsBundle } from './AssetsBundle';
import type { BundleInfo } from './BundleInfo';
import { DownloadedBundles } from './DownloadedBundles';

/** Bundles that are not loaded when another bundle depends on them. */
const BUILT_IN: ReadonlySet<string> = new Set(['main', 'resources', 'internal', 'scripts']);

function getInfo(name: string): BundleInfo {
  const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
  if (!info) throw new AssetNotFoundError(`BundleInfo for ${name} not found.`);
  return info;
}

/**
 * The bundles in memory. Several requests for one bundle share the same download. A bundle in use counts as a user of
 * the bundles that it depends on.
 */
export class LoadedBundles {
  private readonly used = new Map<string, AssetsBundle>();
  /** Loaded bundles that have not been used yet. */
  private readonly preloaded = new Map<string, AssetsBundle>();
  private readonly fetching = new Map<string, Promise<AssetsBundle>>();

  get(name: string): AssetsBundle | undefined {
    return this.used.get(name);
  }

  get names(): readonly string[] {
    return [...this.used.keys()];
  }

  /** Loads a bundle and those that it depends on, and increases its `refCount` by 1. */
  async open(name: string): Promise<AssetsBundle> {
    return this.load(name, () => this.activate(name).retain());
  }

  /** Loads a bundle in advance, but does not increase its `refCount`. The bundles that it depends on count as used. */
  async preload(name: string): Promise<void> {
    await this.load(name, () => {
      const bundle = this.used.get(name) ?? this.preloaded.get(name);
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

  /**
   * Loads a bundle and those that it depends on, then calls `take`. Until then, all of them count as used, so that they
   * are not unloaded.
   */
  private async load<T>(name: string, take: () => T): Promise<T> {
    const results = await Promise.allSettled(withDependencies(name).map((info) => this.fetch(info)));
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
    const ready = this.used.get(name) ?? this.preloaded.get(name);
    if (ready) return ready.retain();
    const fetching = this.fetching.get(name) ?? this.fetchNew(info).finally(() => this.fetching.delete(name));
    this.fetching.set(name, fetching);
    return (await fetching).retain();
  }

  private async fetchNew(info: BundleInfo): Promise<AssetsBundle> {
    const { name, md5 } = info;
    try {
      const bundle = new AssetsBundle(info, await engine.assets.loadBundle(addressOf(info), md5));
      Logger.info(`Load bundle ${name} success.`);
      this.preloaded.set(name, bundle);
      return bundle;
    } catch (error) {
      Logger.info(`Load bundle ${name} error: ${messageOf(error)}.`);
      throw error;
    }
  }

  private activate(name: string): AssetsBundle {
    const known = this.used.get(name);
    if (known) return known;
    const bundle = this.preloaded.get(name);
    if (!bundle) throw new Error(`The bundle ${name} was unloaded while it was being loaded.`);
    this.preloaded.delete(name);
    this.used.set(name, bundle);
    this.holdDependencies(bundle);
    return bundle;
  }

  private holdDependencies(bundle: AssetsBundle): void {
    if (bundle.holdsDependencies) return;
    bundle.holdsDependencies = true;
    for (const name of bundle.info.deps) if (!BUILT_IN.has(name)) this.activate(name).retain();
  }
}

/** Returns a bundle and all bundles that it depends on, even indirectly, except those in `BUILT_IN`. */
function withDependencies(name: string): readonly BundleInfo[] {
  const infos = new Map([[name, getInfo(name)]]);
  // The loop adds to this map, and visits the new entries, too.
  for (const { deps } of infos.values()) {
    for (const needed of deps) {
      const info = getInfo(needed);
      if (!BUILT_IN.has(needed)) infos.set(needed, infos.get(needed) ?? info);
    }
  }
  return [...infos.values()];
}

/** Returns the name of a packaged bundle, or the URL of a bundle on the resource server. */
function addressOf(info: BundleInfo): string {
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
