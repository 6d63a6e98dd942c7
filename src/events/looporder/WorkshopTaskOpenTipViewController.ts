import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { WorkshopTaskOpenTipView } from './WorkshopTaskOpenTipView';

/** Sells the time until the next run; opened with the `LoopRun`. */
@viewController('WorkshopTaskOpenTipViewController')
export class WorkshopTaskOpenTipViewController extends BaseViewController<WorkshopTaskOpenTipView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    WorkshopTaskOpenTipViewController: WorkshopTaskOpenTipViewController;
  }
}
