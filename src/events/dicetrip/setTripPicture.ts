import { SpriteAtlas } from '#engine/assets/assets';
import type { Sprite } from '#engine/components/Sprite';
import type { BaseView } from '#framework/views/BaseView';

/** Shows a picture from the atlas "trip" of the view. Returns false if the atlas does not have it. */
export function setTripPicture(view: BaseView | undefined, sprite: Sprite | undefined, name: string): boolean {
  const frame = view?.getAssetWithName('trip', SpriteAtlas)?.getSpriteFrame(name);
  if (sprite && frame) sprite.spriteFrame = frame;
  return frame !== undefined;
}
