import { SpriteAtlas, type SpriteFrame } from '#engine/assets/assets';
import type { BaseView } from '#framework/views/BaseView';

/** A picture of the journey, whose atlas the view has brought along. */
export const frameOf = (view: BaseView | undefined, name: string): SpriteFrame | undefined =>
  view?.getAssetWithName('trip', SpriteAtlas)?.getSpriteFrame(name);
