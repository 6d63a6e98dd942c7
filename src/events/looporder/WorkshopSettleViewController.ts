import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { WorkshopSettleView } from './WorkshopSettleView';

/** Controller of the window with the result of a timed round. The rewards are granted before it opens. */
@viewController('WorkshopSettleViewController')
export class WorkshopSettleViewController extends BaseViewController<WorkshopSettleView> {}
