import { SpriteAtlas } from '#engine/assets/assets';
import type { Sprite } from '#engine/components/Sprite';
import type { BaseView } from '#framework/views/BaseView';

/** Shows a picture of the journey, whose atlas the view has brought along. False, and nothing changes, when it has none. */
export function setTripPicture(view: BaseView | undefined, sprite: Sprite | undefined, name: string): boolean {
  const frame = view?.getAssetWithName('trip', SpriteAtlas)?.getSpriteFrame(name);
  if (sprite && frame) sprite.spriteFrame = frame;
  return frame !== undefined;
}
