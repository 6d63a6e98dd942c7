import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { ChefOverView } from './ChefOverView';

/**
 * Exchanges the power that was left at the end of the event for stars. The window opens again at later visits until the
 * player has claimed them.
 */
@viewController('ChefOverViewController')
export class ChefOverViewController extends BaseViewController<ChefOverView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    ChefOverViewController: ChefOverViewController;
  }
}
