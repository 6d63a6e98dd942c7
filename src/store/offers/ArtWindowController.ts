import type { AssetKind } from '#engine/assets/Asset';
import type { AssetOfKind } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { downloadPart } from '#framework/downloadPart';
import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';

/**
 * Owns a window whose pictures and figures a table names: they come before it opens, and go with it. Its template must
 * say `destroyWhenClose`, since the next opening may look different.
 */
export abstract class ArtWindowController<V extends BaseView> extends BaseViewController<V> {
  private readonly held: (() => void)[] = [];

  /** Fetches by `load` what the window shows; without it the window does not open. */
  protected abstract loadArt(): Promise<void>;

  override vm_load(): Promise<unknown> {
    return Promise.all([super.vm_load(), downloadPart(() => this.loadArt())]);
  }

  override destroyView(): void {
    super.destroyView();
    this.releaseResources();
  }

  releaseResources(): void {
    for (const release of this.held.splice(0)) release();
  }

  protected async load<K extends AssetKind>(path: string, kind: K): Promise<AssetOfKind[K]> {
    const assets = Entry.getManager(AssetsManager);
    if (!assets) throw new Error(`Nobody can load "${path}".`);
    const asset = await assets.loadAssetAsync(path, kind);
    this.held.push(() => assets.releaseAsset(path, kind));
    return asset;
  }
}
