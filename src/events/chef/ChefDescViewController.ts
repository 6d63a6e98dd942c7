import type { Rect } from '#engine/math';
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ChefDescView } from './ChefDescView';

/** Opens the recipe of a dish: `showView(dishId)`. */
@viewController('ChefDescViewController')
export class ChefDescViewController extends BaseViewController<ChefDescView> {
  /** World bounds of the close button, for the tutorial. */
  getCloseBtnRect(): Rect | undefined {
    return this.view?.getNodeWithName('close_btn')?.visibleWorldBounds;
  }
}
