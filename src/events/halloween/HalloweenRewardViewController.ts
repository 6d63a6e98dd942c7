import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Controller of the window with the result of a pot. Pass the `Settlement` to `showView`. */
@viewController('HalloweenRewardViewController')
export class HalloweenRewardViewController extends BaseViewController {}
