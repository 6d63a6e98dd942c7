/*
 * Loads an item's picture into the sprite on the view's own node, and clears it again.
 */
import { ItemHelper } from '#board/items/ItemHelper';
import { Sprite } from '#engine/components/Sprite';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { ItemDisplay } from './ItemDisplay';

/** Shows an item as one picture. */
export class ItemSprite extends ItemDisplay {
  reload(itemId: string): void {
    const { sprite } = this;
    if (sprite) void showPictureWhenLoaded(sprite, () => ItemHelper.loadItemSprite(itemId));
  }

  clear(): void {
    const { sprite } = this;
    if (sprite) clearPicture(sprite);
  }

  /**
   * Looked up at each use. Without a bound node or a `Sprite` it is undefined, and `reload()` and
   * `clear()` do nothing.
   */
  private get sprite(): Sprite | undefined {
    return this.node?.getComponent(Sprite);
  }
}
