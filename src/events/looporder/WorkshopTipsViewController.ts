import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { WorkshopTipsView } from './WorkshopTipsView';

/** One more order of a timed run is done: tells how many there are now. */
@viewController('WorkshopTipsViewController')
export class WorkshopTipsViewController extends BaseViewController<WorkshopTipsView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    WorkshopTipsViewController: WorkshopTipsViewController;
  }
}
