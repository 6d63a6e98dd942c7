import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { WorkshopTaskOpenTipView } from './WorkshopTaskOpenTipView';

/**
 * Controller of the window in which the player can pay to start the next timed round earlier. Pass the `LoopRun` to
 * `showView`.
 */
@viewController('WorkshopTaskOpenTipViewController')
export class WorkshopTaskOpenTipViewController extends BaseViewController<WorkshopTaskOpenTipView> {}
