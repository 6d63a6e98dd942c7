import type { SpriteFrame } from '#engine/assets/assets';
import type { Sprite } from '#engine/components/Sprite';
import { Logger } from '#framework/Logger';

type Load = Promise<SpriteFrame | undefined>;

const wishes = new WeakMap<Sprite, Load>();

/**
 * Shows a picture when it arrives, unless the sprite is meant to show another one by then; true when it shows. One that
 * cannot be had leaves the sprite as it is.
 */
export async function showLate(sprite: Sprite, picture: Load): Promise<boolean> {
  wishes.set(sprite, picture);
  try {
    const frame = await picture;
    if (!sprite.isValid || wishes.get(sprite) !== picture) return false;
    sprite.spriteFrame = frame;
    return true;
  } catch (error) {
    Logger.info(`A picture for "${sprite.node.path}" could not be loaded.`, error);
    return false;
  }
}

/** Whatever is still on its way to the sprite comes too late. */
export function keepPicture(sprite: Sprite): void {
  wishes.delete(sprite);
}

export function showNothing(sprite: Sprite): void {
  keepPicture(sprite);
  sprite.spriteFrame = undefined;
}
