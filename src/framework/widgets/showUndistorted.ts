import type { SpriteFrame } from '#engine/assets/assets';
import type { Sprite } from '#engine/components/Sprite';
import type { Size } from '#engine/math';

const originalSizes = new WeakMap<Sprite, Size>();

/** Shows a picture without distortion, as large as fits into the size that the sprite's node had at the first call. */
export function showUndistorted(sprite: Sprite, frame: SpriteFrame): void {
  const { node } = sprite;
  const space = originalSizes.get(sprite) ?? { width: node.width, height: node.height };
  originalSizes.set(sprite, space);
  const scale = Math.min(space.width / frame.width, space.height / frame.height);
  node.size = { width: frame.width * scale, height: frame.height * scale };
  sprite.spriteFrame = frame;
}
