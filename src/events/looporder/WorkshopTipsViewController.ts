import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { WorkshopTipsView } from './WorkshopTipsView';

/** Controller of the message about a completed order of a timed round. Pass an `OrderTip` to `showView`. */
@viewController('WorkshopTipsViewController')
export class WorkshopTipsViewController extends BaseViewController<WorkshopTipsView> {}
