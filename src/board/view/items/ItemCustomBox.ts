/*
 * Builds the chest from three sprites on child nodes and makes one of them glow. `reload()` starts
 * a separate load for each part and then the pulse, without waiting for the pictures; `clear()`
 * ends the pulse and empties the sprites.
 */
import { ItemHelper } from '#board/items/ItemHelper';
import { type Opacity, opacityOf } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { type Tween, tween } from '#engine/Tween';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { ItemDisplay } from './ItemDisplay';

/**
 * Each name is a child node and, after an underscore, the suffix of its picture: `body` is loaded
 * with `_body`.
 */
const PARTS = ['cover', 'body', 'particle'] as const;

/** Shows a chest that the player has already opened: its picture with sparkles. */
export class ItemCustomBox extends ItemDisplay {
  private pulse: Tween<Opacity> | undefined;

  reload(itemId: string): void {
    for (const part of PARTS) {
      const sprite = this.sprite(part);
      if (sprite) void showPictureWhenLoaded(sprite, () => ItemHelper.loadCustomBoxSprite(itemId, `_${part}`));
    }
    this.playAnimation();
  }

  /**
   * Stops the previous pulse first, because otherwise each `reload()` would add another endless
   * tween to the same opacity.
   */
  override playAnimation(): void {
    this.pulse?.stop();
    const light = this.node?.child('particle');
    if (!light) return;
    const opacity = opacityOf(light);
    this.pulse = tween(opacity).to(0.5, { opacity: 100 }).to(0.5, { opacity: 255 }).repeatForever().start();
  }

  clear(): void {
    this.pulse?.stop();
    for (const part of PARTS) {
      const sprite = this.sprite(part);
      if (sprite) clearPicture(sprite);
    }
  }

  override onDestroy(): void {
    this.pulse?.stop();
  }

  private sprite(part: (typeof PARTS)[number]): Sprite | undefined {
    return this.node?.child(part)?.getComponent(Sprite);
  }
}
