import type { SpriteFrame } from '#engine/assets/assets';
import type { Sprite } from '#engine/components/Sprite';
import { retryUntilLoaded } from '../assets/retryUntilLoaded';

export type LoadPicture = () => Promise<SpriteFrame | undefined>;

const currentLoads = new WeakMap<Sprite, LoadPicture>();

/**
 * Loads a picture and shows it. Repeats failed attempts.
 * Returns false if the file does not exist, or if the picture is no longer needed.
 */
export async function showPictureWhenLoaded(sprite: Sprite, load: LoadPicture): Promise<boolean> {
  currentLoads.set(sprite, load);
  const isWanted = () => sprite.isValid && currentLoads.get(sprite) === load;
  const arrived = await retryUntilLoaded(
    `A picture for "${sprite.node.path}"`,
    async () => ({ frame: await load() }),
    isWanted,
  );
  if (!arrived || !isWanted()) return false;
  sprite.spriteFrame = arrived.frame;
  return true;
}

/** Ignores pictures for this sprite that are still being loaded. */
export function cancelPictureLoad(sprite: Sprite): void {
  currentLoads.delete(sprite);
}

export function clearPicture(sprite: Sprite): void {
  cancelPictureLoad(sprite);
  sprite.spriteFrame = undefined;
}
