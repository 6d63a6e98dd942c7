import type { AssetOfKind } from '#engine/assets/assets';
import { Entry } from '../Entry';
import { AssetsManager } from './AssetsManager';
import { type RetriedLoad, startRetriedLoad } from './retryUntilLoaded';

type Kind = 'spriteAtlas' | 'spine' | 'prefab';

const loads: { readonly [K in Kind]: (assets: AssetsManager, path: string) => Promise<AssetOfKind[K]> } = {
  spriteAtlas: (assets, path) => assets.loadAtlasAsync(path),
  spine: (assets, path) => assets.loadSpineAsync(path),
  prefab: (assets, path) => assets.loadPrefabAsync(path),
};

/**
 * An atlas, animation or prefab that the game does not need at once. Failed downloads are repeated until `release` is
 * called, unless the file does not exist.
 */
export class RetriedAsset<K extends Kind> {
  private retriedLoad: RetriedLoad<AssetOfKind[K] | undefined> | undefined;
  /** Increases with each `release`, so that earlier calls of `load` get no asset. */
  private generation = 0;

  constructor(
    private readonly kind: K,
    readonly path: string,
  ) {}

  /**
   * Loads the asset. Returns undefined if it was released in the meantime or does not exist. Several calls share one
   * download.
   */
  async load(): Promise<AssetOfKind[K] | undefined> {
    const { generation } = this;
    const asset = await this.getOrStartLoad().result;
    return generation === this.generation ? asset : undefined;
  }

  /** Resolves when the asset is loaded or the first attempt has failed. Use it if the game has to continue soon. */
  firstAttempt(): Promise<void> {
    return this.getOrStartLoad().firstAttempt;
  }

  /** Releases the asset, even if it is still being loaded. */
  release(): void {
    const { retriedLoad, kind, path } = this;
    this.retriedLoad = undefined;
    this.generation++;
    void retriedLoad?.result.then((asset) => asset && Entry.getManager(AssetsManager)?.releaseAsset(path, kind));
  }

  private getOrStartLoad(): RetriedLoad<AssetOfKind[K] | undefined> {
    const { generation, kind, path } = this;
    const load = async () => {
      const assets = Entry.getManager(AssetsManager);
      return assets && loads[kind](assets, path);
    };
    this.retriedLoad ??= startRetriedLoad(`"${path}"`, load, () => generation === this.generation);
    return this.retriedLoad;
  }
}
