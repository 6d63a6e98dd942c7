import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Tells who has done what at a broken pot; it is opened with the `Settlement`. */
@viewController('HalloweenRewardViewController')
export class HalloweenRewardViewController extends BaseViewController {}

declare module '#framework/Controllers' {
  interface Controllers {
    HalloweenRewardViewController: HalloweenRewardViewController;
  }
}
