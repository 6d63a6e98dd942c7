import type { AssetKind } from '#engine/assets/Asset';
import type { AssetOfKind } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { downloadPart } from '#framework/assets/downloadPart';
import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';

/**
 * Base class for windows whose pictures and animations are named in a table. They are loaded before the window opens
 * and released when it is destroyed.
 * The prefab must set `destroyWhenClose`, because the next opening may need other pictures.
 */
export abstract class ArtWindowController<V extends BaseView> extends BaseViewController<V> {
  private readonly releaseCallbacks: (() => void)[] = [];

  /** Loads the pictures and animations of the window with `load`. The window does not open if this fails. */
  protected abstract loadArt(): Promise<void>;

  override vm_load(): Promise<unknown> {
    return Promise.all([super.vm_load(), downloadPart(() => this.loadArt())]);
  }

  /** Releases the art if the window was closed while it was loading, or could not be loaded. */
  override viewDidNotAppear(): void {
    if (!this.isViewVisible && !this.view?.isValid()) this.releaseResources();
  }

  override destroyView(): void {
    super.destroyView();
    this.releaseResources();
  }

  releaseResources(): void {
    for (const release of this.releaseCallbacks.splice(0)) release();
  }

  protected async load<K extends AssetKind>(path: string, kind: K): Promise<AssetOfKind[K]> {
    const assets = Entry.getManager(AssetsManager);
    if (!assets) throw new Error(`"${path}" can't be loaded, because there is no AssetsManager.`);
    const asset = await assets.loadAssetAsync(path, kind);
    this.releaseCallbacks.push(() => assets.releaseAsset(path, kind));
    return asset;
  }
}
