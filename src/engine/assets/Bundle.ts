import { ASSET_KINDS, type Asset, type AssetKind } from './Asset';
import type { AssetLibrary } from './AssetLibrary';
import { AssetNotFoundError } from './AssetNotFoundError';
import type { AssetOfKind } from './assets';
import { type BundleIndex, type StoredAssets, splitAtlasFrame } from './formats';
import { filesNeededBy, loadAndAddRefs, makeAsset } from './makeAsset';

/**
 * Called after each download. `done` is the number of downloads that have ended, `total` their expected number, and
 * `url` the file. If fewer downloads were needed than expected, there is a last call with `done` equal to `total`.
 */
export type Progress = (done: number, total: number, url: string) => void;

export interface Entry {
  readonly path: string;
  readonly kind: AssetKind;
}

const keyOf = (kind: AssetKind, path: string): string => `${kind}:${path}`;
/** Returns the atlas and the frame name for paths such as "<atlas>#<frame>". undefined for other paths and kinds. */
const splitFramePath = (path: string, kind: AssetKind) => (kind === 'spriteFrame' ? splitAtlasFrame(path) : undefined);

/**
 * A loaded bundle with its index and its loaded assets. All paths are relative to the bundle.
 * Loading an asset adds no reference to it: call `addRef` to keep it, and `decRef` when it is no longer needed.
 */
export class Bundle {
  private readonly assets = new Map<string, Asset>();
  private readonly loading = new Map<string, Promise<Asset>>();
  private isRemoved = false;

  constructor(
    readonly name: string,
    /** URL of the bundle's folder. */
    readonly folder: string,
    readonly version: string,
    private readonly index: BundleIndex,
    private readonly library: AssetLibrary,
  ) {}

  get isValid(): boolean {
    return !this.isRemoved;
  }

  /** True if the bundle contains this asset, loaded or not. Without `kind`, any kind of asset counts. */
  has(path: string, kind?: AssetKind): boolean {
    if (!kind) return ASSET_KINDS.some((each) => this.has(path, each));
    const part = splitFramePath(path, kind);
    if (!part) return this.stored(kind, path) !== undefined;
    return Object.hasOwn(this.stored('spriteAtlas', part.atlas)?.frames ?? {}, part.frame);
  }

  /** Lists the assets in a folder and its subfolders, loaded or not. "" stands for the whole bundle. */
  list(folder = '', kind?: AssetKind): readonly Entry[] {
    const prefix = folder && !folder.endsWith('/') ? `${folder}/` : folder;
    return ASSET_KINDS.filter((each) => !kind || each === kind).flatMap((each) =>
      Object.keys(this.index.assets[each] ?? {})
        .filter((path) => path.startsWith(prefix))
        .map((path) => ({ path, kind: each })),
    );
  }

  /** Returns an asset if it is loaded. Without `kind`, the first one with this path. */
  get<K extends AssetKind>(path: string, kind: K): AssetOfKind[K] | undefined;
  get(path: string, kind?: AssetKind): Asset | undefined;
  get(path: string, kind?: AssetKind): Asset | undefined {
    if (!kind) {
      const found = ASSET_KINDS.find((each) => this.assets.has(keyOf(each, path)));
      return found && this.get(path, found);
    }
    const part = splitFramePath(path, kind);
    if (part) return this.get(part.atlas, 'spriteAtlas')?.getSpriteFrame(part.frame);
    return this.assets.get(keyOf(kind, path));
  }

  /** Loads an asset, and all other assets to which it refers. */
  async load<K extends AssetKind>(path: string, kind: K, progress?: Progress): Promise<AssetOfKind[K]> {
    const files = filesNeededBy(this.library, [{ bundle: this, path, kind }]);
    return this.library.reportProgress(files, progress, () => this.open(path, kind));
  }

  /** Loads all assets of a folder and its subfolders. */
  async loadFolder(folder: string, kind?: AssetKind, progress?: Progress): Promise<readonly Asset[]> {
    const entries = this.list(folder, kind);
    const files = filesNeededBy(
      this.library,
      entries.map((entry) => ({ bundle: this, ...entry })),
    );
    return this.library.reportProgress(files, progress, async () => {
      const assets = await loadAndAddRefs(entries.map((entry) => () => this.open(entry.path, entry.kind)));
      for (const asset of assets) asset.decRef(false);
      return assets;
    });
  }

  /** Downloads the files of assets in advance, without creating the assets. */
  async preload(entries: readonly Entry[], progress?: Progress): Promise<void> {
    const files = filesNeededBy(
      this.library,
      entries.map((entry) => ({ bundle: this, ...entry })),
    );
    await this.library.reportProgress(files, progress, () =>
      Promise.all(files.map((url) => this.library.prefetch(url))),
    );
  }

  /** Frees an asset, even if it still has references. */
  release(path: string, kind: AssetKind): void {
    this.get(path, kind)?.free();
  }

  releaseAll(): void {
    for (const asset of [...this.assets.values()]) asset.free();
  }

  /** Frees all assets without references. */
  releaseUnused(): void {
    for (const asset of [...this.assets.values()]) if (asset.refCount === 0) asset.free();
  }

  /** Frees all assets. Only called by `AssetLibrary.removeBundle()`. */
  close(): void {
    this.isRemoved = true;
    this.releaseAll();
  }

  stored<K extends AssetKind>(kind: K, path: string): StoredAssets[K] | undefined {
    const assets: { readonly [path: string]: StoredAssets[K] } | undefined = this.index.assets[kind];
    return assets && Object.hasOwn(assets, path) ? assets[path] : undefined;
  }

  /** Returns the loaded asset, or loads it. Several calls at the same time share one download. */
  open<K extends AssetKind>(path: string, kind: K): Promise<AssetOfKind[K]>;
  open(path: string, kind: AssetKind): Promise<Asset> {
    const part = splitFramePath(path, kind);
    if (part) return this.openFrame(part.atlas, part.frame);
    const key = keyOf(kind, path);
    const known = this.assets.get(key);
    return known ? Promise.resolve(known) : (this.loading.get(key) ?? this.make(path, kind, key));
  }

  private async openFrame(atlas: string, name: string): Promise<Asset> {
    const frame = (await this.open(atlas, 'spriteAtlas')).getSpriteFrame(name);
    if (!frame)
      throw new AssetNotFoundError(`The atlas "${atlas}" of the bundle "${this.name}" has no frame "${name}".`);
    return frame;
  }

  private make(path: string, kind: AssetKind, key: string): Promise<Asset> {
    const made = makeAsset(this.library, this, path, kind)
      .then((asset) => {
        if (this.isRemoved) {
          asset.free();
          throw new Error(`The bundle "${this.name}" was removed before its ${kind} "${path}" had loaded.`);
        }
        this.assets.set(key, asset);
        asset.whenFreed(() => this.assets.delete(key));
        return asset;
      })
      .finally(() => this.loading.delete(key));
    this.loading.set(key, made);
    return made;
  }
}
