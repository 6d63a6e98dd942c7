import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { WorkshopSettleView } from './WorkshopSettleView';

/** What a timed run has brought; it is paid already. */
@viewController('WorkshopSettleViewController')
export class WorkshopSettleViewController extends BaseViewController<WorkshopSettleView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    WorkshopSettleViewController: WorkshopSettleViewController;
  }
}
