import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ChefOverView } from './ChefOverView';

/** Changes the power that was left at the end into stars; it comes back until the player takes them. */
@viewController('ChefOverViewController')
export class ChefOverViewController extends BaseViewController<ChefOverView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    ChefOverViewController: ChefOverViewController;
  }
}
