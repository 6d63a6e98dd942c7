import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Controller of the window with the result of a pot. Pass the `Settlement` to `showView`. */
@viewController('HalloweenRewardViewController')
export class HalloweenRewardViewController extends BaseViewController {}

declare module '#framework/Controllers' {
  interface Controllers {
    HalloweenRewardViewController: HalloweenRewardViewController;
  }
}
