import type { SpriteFrame } from '#engine/assets/assets';
import type { Sprite } from '#engine/components/Sprite';
import { retryUntilLoaded } from '../retryUntilLoaded';

export type LoadPicture = () => Promise<SpriteFrame | undefined>;

const wishes = new WeakMap<Sprite, LoadPicture>();

/**
 * Shows a picture when it arrives, however long that takes, unless the sprite is meant to show another one by then; true
 * when it shows. One that cannot be had leaves the sprite as it is.
 */
export async function showPictureWhenLoaded(sprite: Sprite, load: LoadPicture): Promise<boolean> {
  wishes.set(sprite, load);
  const isWanted = () => sprite.isValid && wishes.get(sprite) === load;
  const arrived = await retryUntilLoaded(
    `A picture for "${sprite.node.path}"`,
    async () => ({ frame: await load() }),
    isWanted,
  );
  if (!arrived || !isWanted()) return false;
  sprite.spriteFrame = arrived.frame;
  return true;
}

/** Whatever is still on its way to the sprite comes too late. */
export function cancelPictureLoad(sprite: Sprite): void {
  wishes.delete(sprite);
}

export function clearPicture(sprite: Sprite): void {
  cancelPictureLoad(sprite);
  sprite.spriteFrame = undefined;
}
