import type { Rect } from '#engine/math';
import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ChefDescView } from './ChefDescView';

/** Tells how a dish is made: `showView(dishId)`. */
@viewController('ChefDescViewController')
export class ChefDescViewController extends BaseViewController<ChefDescView> {
  /** For the guide. */
  getCloseBtnRect(): Rect | undefined {
    return this.view?.getNodeWithName('close_btn')?.visibleWorldBounds;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    ChefDescViewController: ChefDescViewController;
  }
}
