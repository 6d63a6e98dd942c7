import type { AssetSource } from '../Host';
import type { AssetRef } from '../prefab/PrefabData';
import { SpriteFrame } from './assets';
import { Bundle, type Progress } from './Bundle';
import { Downloads } from './Downloads';
import { assetLocationOf, BUNDLE_INDEX_FILE, type BundleIndex } from './formats';
import { loadOnce } from './LatePage';
import type { AssetLocation } from './makeAsset';
import { TexturePages } from './TexturePages';

/**
 * All loaded bundles, and the picture files that they share. Available as `engine.assets`. Before you load an asset,
 * load all bundles that it uses.
 */
export class AssetLibrary {
  readonly downloads = new Downloads();
  readonly pages = new TexturePages(() => this.source, this.downloads);
  private readonly bundles = new Map<string, Bundle>();
  private readonly loading = new Map<string, Promise<Bundle>>();
  private currentSource: AssetSource | undefined;

  get source(): AssetSource {
    if (!this.currentSource) throw new Error('The host cannot load assets: it has no `assets`.');
    return this.currentSource;
  }

  set source(source: AssetSource | undefined) {
    this.currentSource = source;
  }

  bundle(name: string): Bundle | undefined {
    return this.bundles.get(name);
  }

  /**
   * Loads a bundle, or returns the loaded one. `location` is the name of a bundle that is part of the game, or the URL
   * of a folder such as "https://.../name_version".
   */
  async loadBundle(location: string, version = ''): Promise<Bundle> {
    const remote = location.includes('/');
    const folder = remote ? location.replace(/\/$/, '') : `${this.source.root}${location}${version && `_${version}`}`;
    const loaded = [...this.bundles.values()].find((bundle) => bundle.folder === folder);
    if (loaded) return loaded;
    const loading = this.loading.get(folder) ?? this.fetchBundle(folder, version);
    this.loading.set(folder, loading);
    return loading.finally(() => this.loading.delete(folder));
  }

  /** Removes a bundle and frees all its assets. */
  removeBundle(bundle: Bundle): void {
    if (this.bundles.get(bundle.name) === bundle) this.bundles.delete(bundle.name);
    bundle.close();
  }

  /** Frees all assets without references. Assets that only these have used are freed, too. */
  releaseUnused(): void {
    for (const bundle of this.bundles.values()) bundle.releaseUnused();
  }

  /** Loads a picture from any URL, such as a player's portrait. */
  async loadPicture(url: string): Promise<SpriteFrame> {
    const page = await this.pages.acquire(url);
    const { width, height } = page;
    const whole = {
      x: 0,
      y: 0,
      width,
      height,
      resolution: 1,
      trimX: 0,
      trimY: 0,
      fullWidth: width,
      fullHeight: height,
    };
    const frame = new SpriteFrame(url, page, whole);
    frame.whenFreed(() => this.pages.release(url));
    return frame;
  }

  /** Returns the bundle and the path of an asset to which a prefab refers. */
  locate({ $asset, kind }: AssetRef): AssetLocation {
    const location = assetLocationOf($asset);
    if (!location) throw new Error(`The ${kind} "${$asset}" has a path that belongs to no bundle.`);
    return { bundle: this.requireBundle(location.bundle), path: location.inside, kind };
  }

  requireBundle(name: string): Bundle {
    const bundle = this.bundles.get(name);
    if (!bundle) throw new Error(`The bundle "${name}" is needed, but not loaded.`);
    return bundle;
  }

  /** Runs `load`. Meanwhile, calls `progress` each time the download of one of the `files` has ended. */
  async reportProgress<T>(
    files: readonly string[],
    progress: Progress | undefined,
    load: () => Promise<T>,
  ): Promise<T> {
    if (!progress) return load();
    const missing = new Set(files.filter((url) => !this.pages.has(url)));
    const total = Math.max(1, missing.size);
    let done = 0;
    const stop = this.downloads.watch((url) => {
      if (missing.delete(url)) progress(++done, total, url);
    });
    try {
      const result = await load();
      if (done < total) progress(total, total, files.at(-1) ?? '');
      return result;
    } finally {
      stop();
    }
  }

  /** Downloads a file in advance, so that it comes from a cache when it is needed. */
  async prefetch(url: string): Promise<void> {
    if (!this.pages.has(url)) await this.downloads.run(url, () => this.source.bytes(url));
  }

  reset(): void {
    for (const bundle of [...this.bundles.values()]) this.removeBundle(bundle);
    this.loading.clear();
    this.downloads.reset();
    this.pages.postponesLate = true;
    this.pages.loadPolicy = loadOnce;
    this.currentSource = undefined;
  }

  private async fetchBundle(folder: string, version: string): Promise<Bundle> {
    const url = `${folder}/${BUNDLE_INDEX_FILE}`;
    const text = await this.downloads.run(url, () => this.source.text(url));
    const index = this.parseIndex(text, url);
    const bundle = new Bundle(index.name, folder, version, index, this);
    const previous = this.bundles.get(index.name);
    if (previous) this.removeBundle(previous);
    this.bundles.set(index.name, bundle);
    return bundle;
  }

  private parseIndex(text: string, url: string): BundleIndex {
    try {
      const index: Partial<BundleIndex> | null = JSON.parse(text);
      if (index?.format === 1 && index.name && index.assets) return index as BundleIndex;
    } catch {
      // Reported below.
    }
    this.source.refetchNextTime?.(url);
    throw new Error(`"${url}" is not a bundle index of format 1, but "${text.slice(0, 80)}".`);
  }
}
