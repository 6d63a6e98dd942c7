/*
 * Loads a picture on the first `show()` and switches between a loading sign and the picture with
 * its hints. `picture` and `isLoading` together decide whether a `show()` starts a load.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import type { CachedPicture } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';

/**
 * A QR code or another picture from the internet. A tap saves it to the player's photos. If loading fails, the next
 * `show()` tries again.
 */
export class WxRemoteSpriteChildView extends ChildView {
  /**
   * Set only after a successful load. This view then holds a reference, which `onDestroy`
   * releases.
   */
  private picture: SpriteFrame | undefined;
  private isLoading = false;

  constructor(
    parent: BaseView,
    private readonly file: CachedPicture | undefined,
  ) {
    super(parent);
  }

  override onInit(): void {
    this.addClickEventListenerByName('image', () => {
      if (this.picture && this.file) void PlatformManager.instance.platform?.saveImage(this.file.path);
    });
    this.showPicture(false);
  }

  override show(): void {
    super.show();
    // Without `isLoading`, a second `show()` during a load would start another one, and its result
    // would overwrite a picture whose reference is then never released.
    if (this.file && !this.picture && !this.isLoading) void this.load(this.file);
  }

  override onDestroy(): void {
    this.picture?.decRef();
    this.picture = undefined;
  }

  private async load(file: CachedPicture): Promise<void> {
    this.isLoading = true;
    try {
      const picture = await Entry.getController('WxShareViewController')?.cacheRemoteImage(file);
      const sprite = this.getComponentWithName('image', Sprite);
      // The view can be destroyed during the wait. `onDestroy` has then already run, so the
      // reference is released in the else branch instead of being stored.
      if (picture && sprite && this.isValid()) {
        this.picture = picture;
        sprite.spriteFrame = picture;
        this.showPicture(true);
      } else picture?.decRef();
    } catch (error) {
      Logger.warn(`Can't load the picture ${file.url}.`, error);
    }
    // Also reached after an error, because the catch block doesn't rethrow.
    this.isLoading = false;
  }

  private showPicture(isLoaded: boolean): void {
    this.setNodeActive('loading', !isLoaded);
    for (const name of ['image', 'save_hint', 'welcome_hint']) this.setNodeActive(name, isLoaded);
  }
}
